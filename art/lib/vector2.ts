/** A point in a drawing, or a direction of length 1. */
export type Vector2 = readonly [x: number, y: number];

/** Returns the point between `a` and `b`: `a` for a share of 0, `b` for a share of 1. */
export const interpolate = (a: Vector2, b: Vector2, share: number): Vector2 => [
  a[0] + (b[0] - a[0]) * share,
  a[1] + (b[1] - a[1]) * share,
];

/** Scales a vector to length 1. Returns 0,0 for the vector 0,0. */
export function normalize(x: number, y: number): Vector2 {
  const length = Math.hypot(x, y) || 1;
  return [x / length, y / length];
}

export const direction = (from: Vector2, to: Vector2): Vector2 => normalize(to[0] - from[0], to[1] - from[1]);
