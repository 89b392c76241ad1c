import { Rect, type RectRecord } from "../engine/platform/Rect";
import { Input } from "../services";
import type { Coordinates } from "./DisplayObject";

export interface Touchable {
  dstRect: Rect;
  origin: Coordinates;
  clipRect?: Rect | null;
}

/** Converts an area of an object from the coordinates of the object's parent to screen coordinates. */
export function toScreenRect({ origin }: Touchable, { x, y, width, height }: RectRecord): RectRecord {
  return { x: x + origin.x, y: y + origin.y, width, height };
}

/** Whether the pointer is over an object. Parts outside the object's clipping rectangle do not count. */
export function isPointerOver(object: Touchable, area: RectRecord = object.dstRect): boolean {
  return distanceToPointer(object, area) === 0;
}

/**
 * Returns the distance in pixels between an object and a point, which is the pointer by default. The distance is
 * infinite for points outside the object's clipping rectangle.
 */
export function distanceToPointer(
  object: Touchable,
  area: RectRecord = object.dstRect,
  { x, y }: Coordinates = Input.Mouse,
): number {
  const { clipRect } = object;
  const isEmpty = area.width <= 0 || area.height <= 0;
  if (isEmpty || (clipRect && !clipRect.contains(x, y))) return Number.POSITIVE_INFINITY;
  const rect = toScreenRect(object, area);
  if (Rect.contains(rect, x, y)) return 0;
  const distanceX = Math.max(rect.x - x, x - rect.x - rect.width + 1, 0);
  const distanceY = Math.max(rect.y - y, y - rect.y - rect.height + 1, 0);
  return Math.hypot(distanceX, distanceY);
}
