import type { UIDescriptor } from "../framework/descriptors";
import { backButtonFrame } from "./backButton";
import type { ScreenSize } from "./ScreenSize";

/** Returns a back button that, unlike "ui.BackButton", does not save the settings. */
export function galleryBackButton(screen: ScreenSize): UIDescriptor {
  return {
    type: "ui.Button",
    id: "backButton",
    frame: backButtonFrame(screen),
    order: 1,
    params: {
      text: { lcId: "B0FD4BF121D9E44E7589CDD35869F86F2227", defaultText: "Back" },
      action: { name: "previousLayout" },
    },
  };
}
