import type { Bitmap } from "../../engine/graphics/Bitmap";
import { ImageHandling } from "../../engine/platform/enumerations";
import { Rect } from "../../engine/platform/Rect";
import { ResourceManager } from "../../services";
import type { Object_UIElement } from "./Object_UIElement";

/**
 * Shows the bitmap at `path` on a new control, and resizes the control to the bitmap. With `HALF_IMAGE_HEIGHT`, shows
 * only the lower half. While the bitmap is loading, the size is 1 by 1. To resize the control after loading, also set
 * its `image`.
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
