import type { Point } from "../trace/scene";

/** Position and rotation of a group, as a matrix of 3 × 4 numbers. Each row contains three factors and an offset. */
export type Frame = readonly number[];

/** Rotation in radians: `turn` about the vertical axis, `tilt` backwards, `roll` sideways. */
export interface Pose {
  turn?: number;
  tilt?: number;
  roll?: number;
}

/** The frame of the whole model, without an offset or a rotation. */
export const WORLD: Frame = [1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0];

/** Creates a frame at a point. The rotations are applied in the order roll, tilt, turn. */
export function frameAt([x, y, z]: Point, { turn = 0, tilt = 0, roll = 0 }: Pose = {}): Frame {
  const [ct, st, cx, sx, cr, sr] = [turn, tilt, roll].flatMap((angle) => [Math.cos(angle), Math.sin(angle)]);
  return [
    [ct * cr + st * sx * sr, -ct * sr + st * sx * cr, st * cx, x],
    [cx * sr, cx * cr, -sx, y],
    [-st * cr + ct * sx * sr, st * sr + ct * sx * cr, ct * cx, z],
  ].flat();
}

/** Converts `inner`, which is relative to `outer`, to a frame of the whole model. */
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

/** Converts a point from a frame to the whole model. */
export function pointToWorld(frame: Frame, [x, y, z]: Point): Point {
  const row = (r: number) => frame[r] * x + frame[r + 1] * y + frame[r + 2] * z + frame[r + 3];
  return [row(0), row(4), row(8)];
}

/** Converts a direction from a frame to the whole model. */
export function directionToWorld(frame: Frame, [x, y, z]: Point): Point {
  const row = (r: number) => frame[r] * x + frame[r + 1] * y + frame[r + 2] * z;
  return [row(0), row(4), row(8)];
}
