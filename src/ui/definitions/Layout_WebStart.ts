import type { UIDescriptor } from "../framework/descriptors";
import type { ScreenSize } from "./ScreenSize";

/** Picture that asks for a tap, because browsers play no sound before the player's first tap. */
export function Layout_WebStart({ width, height }: ScreenSize): UIDescriptor {
  const frame = [0, 0, width, height];
  return {
    type: "ui.FreeLayout",
    frame,
    component: { className: "Component_WebStartBehavior" },
    controls: [{ type: "ui.Image", image: "web-start-screen", frame }],
  };
}
