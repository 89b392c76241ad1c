/*
 * Shows the picture whose name is in `tempFields.selectedImage`, so that field must be set before
 * this layout opens. Preload and display read it through the same function, which keeps the loaded
 * picture and the shown one the same.
 */
import { formula } from "../../runtime/Formula";
import { GameManager, SceneManager } from "../../services";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { galleryBackButton } from "./galleryBackButton";
import type { ScreenSize } from "./ScreenSize";

/** Full-size picture of the gallery. A tap on the picture hides or shows the back button. */
export function Layout_CGGalleryEntry(screen: ScreenSize): UIDescriptor {
  const selectedImage = (): string | null => GameManager.tempFields.selectedImage ?? null;
  return {
    type: "ui.FreeLayout",
    frame: [0, 0, screen.width, screen.height],
    preload: { graphics: [{ name: formula(selectedImage) }] },
    controls: [
      {
        type: "ui.Image",
        frame: [0, 0],
        formulas: [
          formula((picture) => {
            picture.image = selectedImage();
          }),
        ],
        action: { name: "executeFormulas", params: [formula(toggleBackButton)] },
      },
      galleryBackButton(screen),
    ],
  };
}

/**
 * Flips the visibility of the object found as `backButton`; without such an object the tap has no
 * effect.
 */
function toggleBackButton(): void {
  const button = SceneManager.objectById("backButton") as Object_UIElement | null;
  if (button) button.visible = !button.visible;
}
