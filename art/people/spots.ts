/** A place in a drawing, or a way of length 1. */
export type Spot = readonly [x: number, y: number];

/** The place at `share` of the way from a to b. */
export const towards = (a: Spot, b: Spot, share: number): Spot => [
  a[0] + (b[0] - a[0]) * share,
  a[1] + (b[1] - a[1]) * share,
];

export const between = (a: Spot, b: Spot): Spot => towards(a, b, 0.5);

export function direction(from: Spot, to: Spot): Spot {
  const length = Math.hypot(to[0] - from[0], to[1] - from[1]) || 1;
  return [(to[0] - from[0]) / length, (to[1] - from[1]) / length];
}

/** Across a limb and away from the body, which stands on its right (side -1) or left (side 1). */
export const away = (side: -1 | 1, along: Spot): Spot => [side * along[1], -side * along[0]];
