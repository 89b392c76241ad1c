import { drawSittingBack, drawSittingBody } from "./body";
import { drawFaceHead } from "./faceHead";
import { drawHeadFromBehind } from "./headFromBehind";
import type { Pupil } from "./Pupil";
import { drawSideHead } from "./sideHead";

const mirror = (drawing: string): string => `<g transform="scale(-1 1)">${drawing}</g>`;

/** Somebody sitting, from the crown at y 0 down to the table, as one sees them from across it. */
export function drawSittingFromFront(pupil: Pupil): string {
  const { looks = 0 } = pupil;
  const { fall, front } = looks === 0 ? drawFaceHead(pupil) : drawSideHead(pupil);
  const { body, arms } = drawSittingBody(pupil);
  // The pupil's right is our left.
  const turned = looks === 1 ? mirror : (drawing: string) => drawing;
  return turned(fall) + body + turned(front) + arms;
}

/** Somebody sitting, from the crown down to the seat, as one sees them from behind. */
export function drawSittingFromBehind(pupil: Pupil): string {
  const { looks = 0 } = pupil;
  const { fall, front } = looks === 0 ? drawHeadFromBehind(pupil) : drawSideHead(pupil);
  const turned = looks === -1 ? mirror : (drawing: string) => drawing;
  return turned(fall) + drawSittingBack(pupil) + turned(front);
}
