/*
 * Defines the gallery of thumbnails and the screen that shows one picture. The global text "CG
 * Gallery Image" connects them: it holds the picture's name when the second screen opens.
 */
import { callEvent } from "../builders/flow";
import { showPicture } from "../builders/pictures";
import { returnToPreviousScene } from "../builders/scenes";
import type { GameScreen } from "../builders/screen";
import { waitForPress } from "../builders/system";
import { galleryMenu as geometry } from "../geometry";
import { globalText } from "../names/variables";
import { page, slotPagesMenu } from "./slotPages";

/** Shows the thumbnails of the unlocked pictures. */
export const gallery: GameScreen = {
  name: "CG Gallery",
  order: 3,
  steps: slotPagesMenu({
    pictures: { ground: "CGGallery_Idle", hover: "CGGallery_Hover", selected: "CGGallery_Hover" },
    buttons: geometry.buttons,
    // The event needs the page as well as the slot: slot 1 on page 2 is picture 9.
    showThumbnail: (picture, slot) => [callEvent("Show Gallery Thumb", picture, slot, page)],
    // Locked pictures also get here, so the event decides whether anything opens.
    onSlot: (slot) => [callEvent("Show Gallery Image", slot, page)],
    onBack: [],
  }),
};

/** Shows one picture in full size until the player presses anywhere. */
export const galleryImage: GameScreen = {
  name: "CG Gallery Image",
  order: 0,
  parent: "CG Gallery",
  steps: [
    showPicture(0, globalText("CG Gallery Image"), { at: "topLeft" }),
    waitForPress(),
    returnToPreviousScene(),
  ],
};
