import { Rect, type RectRecord } from "../engine/platform/Rect";
import { type Touchable, toScreenRect } from "./pointer";

/** An object that may be meant by a press, and by how many pixels the press misses it. */
interface Candidate {
  object: Touchable;
  area: RectRecord;
  distance: number;
}

/**
 * The topmost candidate under the pointer, unless smaller ones that lie on it are within reach: then the nearest of
 * them. So a finger may miss a button on a wide ground, but never takes the button beside it.
 */
export function nearestCandidate<Kind extends Candidate>(candidates: Kind[]): Kind | null {
  const hit = candidates.findIndex(({ distance }) => distance === 0);
  const ground = candidates[hit];
  const above = hit < 0 ? candidates : candidates.slice(0, hit);
  const [nearest] = above
    .filter((candidate) => !ground || isInside(candidate, ground))
    .sort((a, b) => a.distance - b.distance);
  return nearest ?? ground ?? null;
}

function isInside(inner: Candidate, outer: Candidate): boolean {
  const { x, y, width, height } = toScreenRect(inner.object, inner.area);
  const ground = toScreenRect(outer.object, outer.area);
  return Rect.contains(ground, x, y) && Rect.contains(ground, x + width - 1, y + height - 1);
}
