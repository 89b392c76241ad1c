import type { Coordinates, DisplayObject } from "../components/DisplayObject";

/** Component that may temporarily shift its object, for example to shake it. */
interface Shifting {
  shift?: Coordinates | null;
}

/** Returns the sum of the shifts by all components of an object except `own`. */
export function shiftOfOthers({ components }: DisplayObject, own?: Shifting): Coordinates {
  const sum = { x: 0, y: 0 };
  for (const component of components as Shifting[]) {
    if (component === own || !component.shift) continue;
    sum.x += component.shift.x;
    sum.y += component.shift.y;
  }
  return sum;
}

/** Sets the object's offset to the sum of the shifts by its components. */
export function applyShifts(object: DisplayObject): void {
  const { x, y } = shiftOfOthers(object);
  object.offset.x = x;
  object.offset.y = y;
}
