import type { Bitmap } from "../../engine/graphics/Bitmap";
import { ImageHandling } from "../../engine/platform/enumerations";
import { Rect } from "../../engine/platform/Rect";
import { ResourceManager } from "../../services";
import type { Object_UIElement } from "./Object_UIElement";

/**
 * Shows the bitmap at `path` on a new control, and resizes the control to the bitmap. If the bitmap is still loading,
 * the control is resized later only if its `image` is set. With `HALF_IMAGE_HEIGHT`, shows only the lower half.
 */
export function showBitmap(control: Object_UIElement, path: string, imageHandling?: number): void {
  const bitmap: Bitmap | null = ResourceManager?.getBitmap(path) ?? null;
  const isHalf = imageHandling === ImageHandling.HALF_IMAGE_HEIGHT;
  const height = (bitmap?.height ?? 0) / (isHalf ? 2 : 1);
  control.bitmap = bitmap;
  control.srcRect = new Rect(0, isHalf ? height : 0, bitmap?.width, height);
  control.dstRect.width = control.srcRect.width;
  control.dstRect.height = control.srcRect.height;
}
