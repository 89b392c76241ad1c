import type { Coordinates, DisplayObject, PlacedObject } from "./DisplayObject";

/** Where on the screen an object's parents are, up to the first that has no place. */
export function parentPosition(object: PlacedObject): Coordinates {
  const place = { x: 0, y: 0 };
  for (let parent = object.parent as PlacedObject | null; parent?.dstRect; parent = parent.parent) {
    place.x += parent.dstRect.x + (parent.offset?.x ?? 0);
    place.y += parent.dstRect.y + (parent.offset?.y ?? 0);
  }
  return place;
}

/** Gives an object the place and size that its `layoutRect` works out from those of its parent. */
export function applyLayoutRect({ dstRect, layoutRect, parent }: DisplayObject): void {
  const size = (parent as PlacedObject | null)?.dstRect;
  if (!layoutRect || !size) return;
  if (layoutRect.x) dstRect.x = layoutRect.x(size.width);
  if (layoutRect.y) dstRect.y = layoutRect.y(size.height);
  if (layoutRect.width) dstRect.width = layoutRect.width(size.width);
  if (layoutRect.height) dstRect.height = layoutRect.height(size.height);
}
