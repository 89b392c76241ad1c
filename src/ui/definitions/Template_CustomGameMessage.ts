import type { UIDescriptor } from "../framework/descriptors";
import { FULL_SIZE } from "./Constants";
import { controlId, messageCaret } from "./messageCaret";

/** A message area; whoever makes it gives it its frame. */
export function Template_CustomGameMessage(): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    controls: [
      {
        type: "ui.Message",
        id: controlId,
        style: "customMessageText",
        frame: FULL_SIZE,
        zIndex: 10000,
      },
      messageCaret([0, 0, 0, 0], 20),
    ],
  };
}
