/*
 * Cuts holes out of a rectangle one after another, so the pieces left by one hole are cut again by
 * the next.
 */
import { Rect } from "../engine/platform/Rect";

/** Returns the part of an area that is outside all holes, as rectangles that do not overlap. */
export function subtractRects(area: Rect, holes: Rect[]): Rect[] {
  return holes.reduce((rest, hole) => rest.flatMap((part) => subtract(part, hole)), [area]);
}

function subtract(part: Rect, hole: Rect): Rect[] {
  const left = Math.max(part.x, hole.x);
  const top = Math.max(part.y, hole.y);
  const right = Math.min(part.x + part.width, hole.x + hole.width);
  const bottom = Math.min(part.y + part.height, hole.y + hole.height);
  if (left >= right || top >= bottom) return [part];
  // The strips above and below the overlap take the full width, so the side strips only need its
  // height. A 10x10 part with a 2x2 hole at 4,4 leaves 10x4, 4x2, 4x2 and 10x4.
  const strips: [x: number, y: number, width: number, height: number][] = [
    [part.x, part.y, part.width, top - part.y],
    [part.x, top, left - part.x, bottom - top],
    [right, top, part.x + part.width - right, bottom - top],
    [part.x, bottom, part.width, part.y + part.height - bottom],
  ];
  return strips.filter(([, , width, height]) => width > 0 && height > 0).map((strip) => new Rect(...strip));
}
