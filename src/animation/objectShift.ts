import type { Coordinates, DisplayObject } from "../components/DisplayObject";

/** A component that shifts its object away from its place for a while; null when it does not. */
interface Shifting {
  shift?: Coordinates | null;
}

/** What all components of an object but one add to its offset. */
export function shiftOfOthers({ components }: DisplayObject, own?: Shifting): Coordinates {
  const sum = { x: 0, y: 0 };
  for (const component of components as Shifting[]) {
    if (component === own || !component.shift) continue;
    sum.x += component.shift.x;
    sum.y += component.shift.y;
  }
  return sum;
}

/** Something may slide in and shake at once: its offset is the sum of both. */
export function applyShifts(object: DisplayObject): void {
  const { x, y } = shiftOfOthers(object);
  object.offset.x = x;
  object.offset.y = y;
}
