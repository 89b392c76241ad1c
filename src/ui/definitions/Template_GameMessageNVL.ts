import type { UIDescriptor } from "../framework/descriptors";
import { messageControl } from "./messageCaret";
import type { ScreenSize } from "./ScreenSize";

/** Text of the message box that fills the screen. */
export function Template_GameMessageNVL({ width, height }: ScreenSize): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    sizeToFit: true,
    controls: [messageControl("nvlMessageText", [width * 0.125 + 8, 8, width * 0.75 - 16, height - 16])],
  };
}
