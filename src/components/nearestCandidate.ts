import { Rect, type RectRecord } from "../engine/platform/Rect";
import { type Touchable, toScreenRect } from "./pointer";

/** Object that a press may be meant for, and its distance from the press in pixels. */
interface Candidate {
  object: Touchable;
  area: RectRecord;
  distance: number;
}

/**
 * Returns the candidate that a press is meant for: the topmost one under the pointer, or else the nearest. Between the
 * buttons of a panel, returns the nearest button instead of the panel, because a finger may slightly miss a button. A
 * finger on a button never presses a neighbouring button. `candidates` start with the topmost object.
 */
export function nearestCandidate<Kind extends Candidate>(candidates: Kind[]): Kind | null {
  const hit = candidates.findIndex(({ distance }) => distance === 0);
  const panel = candidates[hit];
  const above = hit < 0 ? candidates : candidates.slice(0, hit);
  const [nearest] = above
    .filter((candidate) => !panel || isInside(candidate, panel))
    .sort((a, b) => a.distance - b.distance);
  return nearest ?? panel ?? null;
}

function isInside(inner: Candidate, outer: Candidate): boolean {
  const { x, y, width, height } = toScreenRect(inner.object, inner.area);
  const outerRect = toScreenRect(outer.object, outer.area);
  return Rect.contains(outerRect, x, y) && Rect.contains(outerRect, x + width - 1, y + height - 1);
}
