/*
 * Joins the painting jobs for people, places and menus into one list. Each imported module
 * supplies its own jobs, and the order of the spreads is the order of the list. A new group of
 * jobs has to be spread here, or the picture test will not find its files.
 */
import { authorPartJobs } from "./menus/authorParts";
import { dialogJobs } from "./menus/dialogs";
import { flagJobs } from "./menus/flags";
import { fullPictureJobs } from "./menus/fullPictures";
import { messageBoxJobs } from "./menus/messageBox";
import { padJobs } from "./menus/pads";
import { settingsJobs } from "./menus/settings";
import { slotMenuJobs } from "./menus/slotMenus";
import { titleJobs } from "./menus/title";
import { windowSkinJobs } from "./menus/windowSkin";
import type { PictureJob } from "./PictureJob";
import { characterJobs } from "./people/characters";
import { placeJobs } from "./places/pictures";

export const pictureJobs: readonly PictureJob[] = [
  ...characterJobs,
  ...placeJobs,
  ...messageBoxJobs,
  ...dialogJobs,
  ...slotMenuJobs,
  ...settingsJobs,
  ...titleJobs,
  ...padJobs,
  ...fullPictureJobs,
  ...windowSkinJobs,
  ...authorPartJobs,
  ...flagJobs,
];
