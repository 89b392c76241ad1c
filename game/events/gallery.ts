import { type CommonEvent, takesNumber } from "../builders/commonEvent";
import { ifText, jumpIfEmpty, label } from "../builders/flow";
import { setPictureImage, setPictureOpacity } from "../builders/pictures";
import { changeScene } from "../builders/scenes";
import { engineJob, jobVariables } from "../builders/system";
import { setText } from "../builders/values";
import { globalText, localNumber, localText } from "../names/variables";
import { countSlot } from "./saveSlots";

const picture = localNumber(0, "Picture ID");
const { slot: thumbnailSlot, name: thumbnail } = jobVariables.storeGalleryThumbName;
/** Holds what the engine gives for an entry that is locked or missing. */
const noThumbnail = localText(1);

/** Shows a gallery entry's thumbnail in a picture; a locked or missing one makes the picture transparent. */
export const showGalleryThumb: CommonEvent = {
  name: "Show Gallery Thumb",
  order: 2,
  freshVariables: true,
  parameters: [
    takesNumber("Picture ID", picture),
    takesNumber("Gallery Slot", localNumber(1, "Gallery Area")),
    takesNumber("Page", localNumber(2, "Page")),
  ],
  steps: [
    countSlot(thumbnailSlot, localNumber(2), localNumber(1)),
    engineJob("storeGalleryThumbName"),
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

/** Opens a gallery entry in full size, unless it is locked or missing. */
export const showGalleryImage: CommonEvent = {
  name: "Show Gallery Image",
  order: 1,
  parameters: [takesNumber("Slot", localNumber(0, "Slot")), takesNumber("Page", localNumber(1, "Page"))],
  steps: [
    countSlot(jobVariables.storeGalleryImageName.slot, localNumber(1), localNumber(0)),
    engineJob("storeGalleryImageName"),
    jumpIfEmpty(globalText("CG Gallery Image"), "End"),
    changeScene("CG Gallery Image", { comeBack: true }),
    label("End"),
  ],
};
