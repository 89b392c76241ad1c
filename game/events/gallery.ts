import { type CommonEvent, numberParameter } from "../builders/commonEvent";
import { ifText, jumpIfEmpty, label } from "../builders/flow";
import { setPictureImage, setPictureOpacity } from "../builders/pictures";
import { changeScene } from "../builders/scenes";
import { operationVariables, runEngineOperation } from "../builders/system";
import { setText } from "../builders/values";
import { globalText, localNumber, localText } from "../names/variables";
import { computeSlotNumber } from "./saveSlots";

const picture = localNumber(0, "Picture ID");
const { slot: thumbnailSlot, name: thumbnail } = operationVariables.storeGalleryThumbName;
/** Thumbnail name that the engine returns for a locked or missing gallery entry. */
const noThumbnail = localText(1);

/**
 * Loads the thumbnail of a gallery entry into a picture. For a locked or missing entry, the picture becomes
 * transparent.
 */
export const showGalleryThumb: CommonEvent = {
  name: "Show Gallery Thumb",
  order: 2,
  freshVariables: true,
  parameters: [
    numberParameter("Picture ID", picture),
    numberParameter("Gallery Slot", localNumber(1, "Gallery Area")),
    numberParameter("Page", localNumber(2, "Page")),
  ],
  steps: [
    computeSlotNumber(thumbnailSlot, localNumber(2), localNumber(1)),
    runEngineOperation("storeGalleryThumbName"),
    setText(noThumbnail, " "),
    ifText(
      thumbnail,
      "≠",
      noThumbnail,
      [setPictureImage(picture, thumbnail), setPictureOpacity(picture, 255)],
      [setPictureOpacity(picture, 0)],
    ),
  ],
};

/** Shows a gallery picture in full size, unless it is locked or missing. */
export const showGalleryImage: CommonEvent = {
  name: "Show Gallery Image",
  order: 1,
  parameters: [
    numberParameter("Slot", localNumber(0, "Slot")),
    numberParameter("Page", localNumber(1, "Page")),
  ],
  steps: [
    computeSlotNumber(operationVariables.storeGalleryImageName.slot, localNumber(1), localNumber(0)),
    runEngineOperation("storeGalleryImageName"),
    jumpIfEmpty(globalText("CG Gallery Image"), "End"),
    changeScene("CG Gallery Image", { keepScene: true }),
    label("End"),
  ],
};
