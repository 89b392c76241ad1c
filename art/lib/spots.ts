/** A place in a drawing, or a way of length 1. */
export type Spot = readonly [x: number, y: number];

/** The place at `share` of the way from a to b. */
export const towards = (a: Spot, b: Spot, share: number): Spot => [
  a[0] + (b[0] - a[0]) * share,
  a[1] + (b[1] - a[1]) * share,
];

/** A way shortened or stretched to length 1; no way at all stays none. */
export function unit(x: number, y: number): Spot {
  const length = Math.hypot(x, y) || 1;
  return [x / length, y / length];
}

export const direction = (from: Spot, to: Spot): Spot => unit(to[0] - from[0], to[1] - from[1]);
