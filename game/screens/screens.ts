/*
 * Gathers the game's seven menu screens in one read-only list, so that other code can go through
 * them without importing each module.
 */
import type { GameScreen } from "../builders/screen";
import { gallery, galleryImage } from "./gallery";
import { languageMenu } from "./languageMenu";
import { loadMenu } from "./loadMenu";
import { saveMenu } from "./saveMenu";
import { settingsMenu } from "./settingsMenu";
import { titleScreen } from "./titleScreen";

export const screens: readonly GameScreen[] = [
  titleScreen,
  loadMenu,
  saveMenu,
  gallery,
  galleryImage,
  settingsMenu,
  languageMenu,
];
