import type { Coordinates, DisplayObject, PlacedObject } from "./DisplayObject";

/**
 * Returns the screen position of an object's parent: the sum of the positions of all parents, up to the first one
 * without a position.
 */
export function parentPosition(object: PlacedObject): Coordinates {
  const position = { x: 0, y: 0 };
  for (let parent = object.parent as PlacedObject | null; parent?.dstRect; parent = parent.parent) {
    position.x += parent.dstRect.x + (parent.offset?.x ?? 0);
    position.y += parent.dstRect.y + (parent.offset?.y ?? 0);
  }
  return position;
}

/** Calculates the position and size of an object from the size of its parent, if the object has a `layoutRect`. */
export function applyLayoutRect({ dstRect, layoutRect, parent }: DisplayObject): void {
  const size = (parent as PlacedObject | null)?.dstRect;
  if (!layoutRect || !size) return;
  if (layoutRect.x) dstRect.x = layoutRect.x(size.width);
  if (layoutRect.y) dstRect.y = layoutRect.y(size.height);
  if (layoutRect.width) dstRect.width = layoutRect.width(size.width);
  if (layoutRect.height) dstRect.height = layoutRect.height(size.height);
}
