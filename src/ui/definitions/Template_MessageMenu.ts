import type { UIDescriptor } from "../framework/descriptors";
import type { ScreenSize } from "./ScreenSize";

/** The menu of the message boxes, alone. */
export function Template_MessageMenu({ height }: ScreenSize): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    sizeToFit: true,
    controls: [{ type: "ui.MessageBoxMenu", frame: [0, height - 270], order: 81000 }],
  };
}
