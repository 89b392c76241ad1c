import { formula } from "../../runtime/Formula";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_Message } from "../framework/Object_Message";

/** Uid of the animation "Message Caret" in the game's database. */
export const CARET_ANIMATION = "40133382KC7B4A4C97S81F0E7D539A513261";

/** Returns the caret at the end of a message. The message must be the first child of the caret's parent. */
export function messageCaret(frame: number[], offsetY: number): UIDescriptor {
  return {
    type: "ui.Image",
    image: "message_caret",
    frame,
    zIndex: 10000,
    formulas: [
      formula((caret) => {
        const [message] = (caret.parent as typeof caret).controls as [Object_Message];
        const { caretPosition, isRunning, isWaiting } = message.behavior;
        caret.dstRect.x = caretPosition.x;
        caret.dstRect.y = caretPosition.y - offsetY;
        caret.visible = message.visible && (isRunning || isWaiting);
      }),
    ],
    animations: [
      {
        event: "onAlways",
        // Wait until the formula above shows the caret, because the animation itself would show it too early.
        condition: { field: formula((caret) => caret.visible), equalTo: true },
        clear: false,
        flow: [{ type: "playAnimation", repeat: false, animationId: CARET_ANIMATION }],
      },
    ],
  };
}

/** Returns the text area of a message box. */
export function messageControl(style: string, frame: UIDescriptor["frame"]): UIDescriptor {
  return { type: "ui.Message", id: ({ id }: { id: string }) => `${id}_message`, style, frame, zIndex: 10000 };
}
