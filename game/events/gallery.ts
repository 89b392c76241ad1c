import { globalText, localNumber, localText } from "../names/variables";
import { type CommonEvent, takesNumber } from "../words/commonEvent";
import { ifText, jumpIfEmpty, label } from "../words/flow";
import { setPictureImage, setPictureOpacity } from "../words/pictures";
import { changeScene } from "../words/scenes";
import { engineJob } from "../words/system";
import { countSlot } from "./saveSlots";

const picture = localNumber(0, "Picture ID");
const thumbnail = localText(0);
/** What the engine gives for an entry that is locked or missing. */
const noThumbnail = " ";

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
    // The job reads the slot in variable 3 and writes the name into text 0.
    countSlot(localNumber(3, "Slot"), localNumber(2), localNumber(1)),
    engineJob("storeGalleryThumbName"),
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
    // The job reads the slot in variable 2.
    countSlot(localNumber(2), localNumber(1), localNumber(0)),
    engineJob("storeGalleryImageName"),
    jumpIfEmpty(globalText("CG Gallery Image"), "End"),
    changeScene("CG Gallery Image", { comeBack: true }),
    label("End"),
  ],
};
