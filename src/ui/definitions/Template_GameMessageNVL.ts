import type { UIDescriptor } from "../framework/descriptors";
import { controlId } from "./messageCaret";
import type { ScreenSize } from "./ScreenSize";

/** The message that fills the page in the middle of the screen. */
export function Template_GameMessageNVL({ width, height }: ScreenSize): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    sizeToFit: true,
    controls: [
      {
        type: "ui.Message",
        id: controlId,
        style: "nvlMessageText",
        frame: [width * 0.125 + 8, 8, width * 0.75 - 16, height - 16],
        zIndex: 10000,
      },
    ],
  };
}
