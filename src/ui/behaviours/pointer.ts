import type { Coordinates } from "../../components/DisplayObject";
import { Rect } from "../../engine/platform/Rect";
import { Input } from "../../services";

interface Touchable {
  dstRect: Rect;
  origin: Coordinates;
  clipRect?: Rect | null;
}

/**
 * Whether the pointer is over an object, in the area given in the pixels of the object's parent. What a clipping
 * rectangle cuts off is not part of the object.
 */
export function isPointerOver({ dstRect, origin, clipRect }: Touchable, area: Rect = dstRect): boolean {
  const { x, y } = Input.Mouse;
  if (clipRect && !contains(clipRect, x, y)) return false;
  return contains(area, x - origin.x, y - origin.y);
}

function contains({ x, y, width, height }: Rect, px: number, py: number): boolean {
  return Rect.contains(x, y, width, height, px, py);
}

const RELEASED = 2;
const HELD = 1;

export function isButtonReleased(button: number): boolean {
  return Input.Mouse.buttons[button] === RELEASED;
}

export function isButtonHeld(button: number): boolean {
  return Input.Mouse.buttons[button] === HELD;
}
