import type { Bitmap } from "../../engine/graphics/Bitmap";
import { ImageHandling } from "../../engine/platform/enumerations";
import { Rect } from "../../engine/platform/Rect";
import { ResourceManager } from "../../services";
import type { Object_UIElement } from "./Object_UIElement";

/**
 * Shows a bitmap on a new control and sizes the control to it: the whole of it, or with `HALF_IMAGE_HEIGHT` the lower
 * half. One that is still loading has no size yet; the control's image, once set, sizes it again.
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
