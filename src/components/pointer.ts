import { Rect, type RectRecord } from "../engine/platform/Rect";
import { Input } from "../services";
import type { Coordinates } from "./DisplayObject";

export interface Touchable {
  dstRect: Rect;
  origin: Coordinates;
  clipRect?: Rect | null;
}

/** Where an area of an object, given in the pixels of the object's parent, lies on the screen. */
export function toScreenRect({ origin }: Touchable, { x, y, width, height }: RectRecord): RectRecord {
  return { x: x + origin.x, y: y + origin.y, width, height };
}

/** Whether the pointer is over an object. What a clipping rectangle cuts off is not part of the object. */
export function isPointerOver(object: Touchable, area: RectRecord = object.dstRect): boolean {
  return distanceToPointer(object, area) === 0;
}

/** How many pixels the pointer, or another point, misses an object by; what is clipped or empty cannot be reached at all. */
export function distanceToPointer(
  object: Touchable,
  area: RectRecord = object.dstRect,
  { x, y }: Coordinates = Input.Mouse,
): number {
  const { clipRect } = object;
  const isEmpty = area.width <= 0 || area.height <= 0;
  if (isEmpty || (clipRect && !clipRect.contains(x, y))) return Number.POSITIVE_INFINITY;
  const place = toScreenRect(object, area);
  if (Rect.contains(place, x, y)) return 0;
  const across = Math.max(place.x - x, x - place.x - place.width + 1, 0);
  const down = Math.max(place.y - y, y - place.y - place.height + 1, 0);
  return Math.hypot(across, down);
}
