import type { UIDescriptor } from "../framework/descriptors";
import type { ScreenSize } from "./ScreenSize";

/** Message box that fills the screen, with a menu next to it. */
export function Template_MessageBoxNVL({ width, height }: ScreenSize): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    sizeToFit: true,
    controls: [
      { type: "ui.MessageBoxMenu", frame: [0, height - 270], order: 81000 },
      {
        type: "ui.Window",
        frame: [width * 0.125, 0, width * 0.75, height],
        params: { backgroundOpacity: 128 },
        zIndex: 4999,
      },
    ],
  };
}
