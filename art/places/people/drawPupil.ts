import { drawBack, drawFront } from "./body";
import { faceHead } from "./faceHead";
import { headFromBehind } from "./headFromBehind";
import type { Pupil } from "./Pupil";
import { sideHead } from "./sideHead";

const mirrored = (drawing: string): string => `<g transform="scale(-1 1)">${drawing}</g>`;

/** Somebody sitting, from the crown at y 0 down to the table, as one sees them from across it. */
export function drawFacing(pupil: Pupil): string {
  const { looks = 0 } = pupil;
  const { fall, front } = looks === 0 ? faceHead(pupil) : sideHead(pupil);
  const { body, arms } = drawFront(pupil);
  // The pupil's right is our left.
  const turned = looks === 1 ? mirrored : (drawing: string) => drawing;
  return turned(fall) + body + turned(front) + arms;
}

/** Somebody sitting, from the crown down to the seat, as one sees them from behind. */
export function drawFromBehind(pupil: Pupil): string {
  const { looks = 0 } = pupil;
  const { fall, front } = looks === 0 ? headFromBehind(pupil) : sideHead(pupil);
  const turned = looks === -1 ? mirrored : (drawing: string) => drawing;
  return turned(fall) + drawBack(pupil) + turned(front);
}
