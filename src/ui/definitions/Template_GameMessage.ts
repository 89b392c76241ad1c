import type { UIDescriptor } from "../framework/descriptors";
import { messageCaret, messageControl } from "./messageCaret";
import type { ScreenSize } from "./ScreenSize";

/** Text of the message box at the bottom of the screen. */
export function Template_GameMessage({ width }: ScreenSize): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    sizeToFit: true,
    controls: [messageControl("advMessageText", [0, 10, width - 136 - 220, 200]), messageCaret([0, 0], 10)],
  };
}
