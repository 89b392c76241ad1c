import { dataRecord, type GameDocument } from "../builders/document";
import { graphic } from "../builders/primitives";

/** Sprite sheets. One pass through `frameRange` takes `duration` frames of the screen. */
export const animationDocuments: readonly GameDocument[] = [
  dataRecord({
    uid: "40133382KC7B4A4C97S81F0E7D539A513261",
    category: "animations",
    name: "Message Caret",
    data: {
      graphic: graphic("message_caret"),
      framesX: 30,
      framesY: 1,
      frameRange: { start: 0, end: 30 },
      duration: 60,
      repeat: true,
      useRepetitionFrameRange: false,
    },
  }),
];
