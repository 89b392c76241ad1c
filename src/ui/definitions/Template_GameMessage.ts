import type { UIDescriptor } from "../framework/descriptors";
import { controlId, messageCaret } from "./messageCaret";
import type { ScreenSize } from "./ScreenSize";

/** The message over the box at the bottom of the screen. */
export function Template_GameMessage({ width }: ScreenSize): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    sizeToFit: true,
    controls: [
      {
        type: "ui.Message",
        id: controlId,
        style: "advMessageText",
        frame: [0, 10, width - 136 - 220, 200],
        zIndex: 10000,
      },
      messageCaret([0, 0], 10),
    ],
  };
}
