import type { Point } from "../trace/scene";

/** A place and a way of standing: rows of a rotation, each followed by its shift. */
export type Frame = readonly number[];

/** How a thing is turned, in radians: about the upright axis, toward the back, to the side. */
export interface Pose {
  turn?: number;
  tilt?: number;
  roll?: number;
}

/** Where the place itself stands. */
export const WORLD: Frame = [1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0];

/** The frame of something that stands at a point, turned about its own middle. Rolled first, then tilted, then turned. */
export function frameAt([x, y, z]: Point, { turn = 0, tilt = 0, roll = 0 }: Pose = {}): Frame {
  const [ct, st, cx, sx, cr, sr] = [turn, tilt, roll].flatMap((angle) => [Math.cos(angle), Math.sin(angle)]);
  return [
    [ct * cr + st * sx * sr, -ct * sr + st * sx * cr, st * cx, x],
    [cx * sr, cx * cr, -sx, y],
    [-st * cr + ct * sx * sr, st * sr + ct * sx * cr, ct * cx, z],
  ].flat();
}

/** What stands in `inner`, which itself stands in `outer`. */
export function combineFrames(outer: Frame, inner: Frame): Frame {
  const result: number[] = [];
  for (let row = 0; row < 3; row++) {
    for (let column = 0; column < 4; column++) {
      let sum = column === 3 ? outer[row * 4 + 3] : 0;
      for (let k = 0; k < 3; k++) sum += outer[row * 4 + k] * inner[k * 4 + column];
      result.push(sum);
    }
  }
  return result;
}

/** A point given in a frame, in the world. */
export function pointToWorld(frame: Frame, [x, y, z]: Point): Point {
  const row = (r: number) => frame[r] * x + frame[r + 1] * y + frame[r + 2] * z + frame[r + 3];
  return [row(0), row(4), row(8)];
}

/** A direction given in a frame, in the world. */
export function directionToWorld(frame: Frame, [x, y, z]: Point): Point {
  const row = (r: number) => frame[r] * x + frame[r + 1] * y + frame[r + 2] * z;
  return [row(0), row(4), row(8)];
}
