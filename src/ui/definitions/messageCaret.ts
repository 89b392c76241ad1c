import { formula } from "../../runtime/Formula";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_Message } from "../framework/Object_Message";

/** The database's animation "Message Caret". */
export const CARET_ANIMATION = "40133382KC7B4A4C97S81F0E7D539A513261";

/** The mark behind the last letter, while a message is typed or waits. It stands beside the control, behind it. */
export function messageCaret(frame: number[], offsetY: number): UIDescriptor {
  return {
    type: "ui.Image",
    image: "message_caret",
    frame,
    zIndex: 10000,
    formulas: [
      formula((caret) => {
        const [control] = (caret.parent as typeof caret).controls as [Object_Message];
        const { caretPosition, isRunning, isWaiting } = control.behavior;
        caret.dstRect.x = caretPosition.x;
        caret.dstRect.y = caretPosition.y - offsetY;
        caret.visible = control.visible && (isRunning || isWaiting);
      }),
    ],
    animations: [
      {
        event: "onAlways",
        // An animation that starts shows its control, which would flash up before the first letter.
        condition: { field: formula((caret) => caret.visible), equalTo: true },
        clear: false,
        flow: [{ type: "playAnimation", repeat: false, animationId: CARET_ANIMATION }],
      },
    ],
  };
}

/** What shows the messages inside a container; its own id is the container's with "_message" behind. */
export function messageControl(style: string, frame: UIDescriptor["frame"]): UIDescriptor {
  return { type: "ui.Message", id: ({ id }: { id: string }) => `${id}_message`, style, frame, zIndex: 10000 };
}
