import type { UIDescriptor } from "../framework/descriptors";
import type { ScreenSize } from "./ScreenSize";

/** Menu of a message box, for stories that show the menu without the box. */
export function Template_MessageMenu({ height }: ScreenSize): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    sizeToFit: true,
    controls: [{ type: "ui.MessageBoxMenu", frame: [0, height - 270], order: 81000 }],
  };
}
