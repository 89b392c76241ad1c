import { drawSittingBack, drawSittingBody } from "./body";
import { drawFaceHead } from "./faceHead";
import { drawHeadFromBehind } from "./headFromBehind";
import type { Pupil } from "./Pupil";
import { drawSideHead } from "./sideHead";

const mirror = (drawing: string): string => `<g transform="scale(-1 1)">${drawing}</g>`;

/** Draws a sitting person from the front, from the top of the head at y 0 down to the table. */
export function drawSittingFromFront(pupil: Pupil): string {
  const { looks = 0 } = pupil;
  const { fall, front } = looks === 0 ? drawFaceHead(pupil) : drawSideHead(pupil);
  const { body, arms } = drawSittingBody(pupil);
  // Mirror the head of a person who looks to his or her right, which is the left side of the picture.
  const turned = looks === 1 ? mirror : (drawing: string) => drawing;
  return turned(fall) + body + turned(front) + arms;
}

/** Draws a sitting person from behind, from the top of the head at y 0 down to the seat. */
export function drawSittingFromBehind(pupil: Pupil): string {
  const { looks = 0 } = pupil;
  const { fall, front } = looks === 0 ? drawHeadFromBehind(pupil) : drawSideHead(pupil);
  const turned = looks === -1 ? mirror : (drawing: string) => drawing;
  return turned(fall) + drawSittingBack(pupil) + turned(front);
}
