/*
 * Adds utility poles and the wires between them; the caller picks the end points of each wire,
 * since a pole returns none.
 */
import type { Model } from "../model/Model";
import type { Point } from "../trace/scene";

/** Adds a concrete utility pole with two cross-arms. */
export function addUtilityPole(pole: Model, height = 7): void {
  pole.tube([0, 0, 0], 0.13, height, "#A9A29A", 0.7);
  for (const y of [height - 0.5, height - 1.1]) {
    pole.box([-0.75, y, -0.05], [1.5, 0.1, 0.1], "#6E625A");
    for (const x of [-0.65, -0.3, 0.3, 0.65]) pole.tube([x, y + 0.1, 0], 0.035, 0.12, "#E8E2D6");
  }
  pole.tube([0.22, height - 2.3, 0], 0.17, 0.5, "#8A9298");
}

/** Adds a wire that sags between two points. */
export function addWire(model: Model, from: Point, to: Point, slack: number, radius = 0.012): void {
  const steps = 10;
  const at = (step: number): Point => {
    const t = step / steps;
    // A parabola that is 0 at both ends and equals `slack` in the middle: with a slack of 0.4 the
    // wire drops 0.256 at step 2 and 0.4 at step 5.
    const drop = 4 * slack * t * (1 - t);
    return [
      from[0] + (to[0] - from[0]) * t,
      from[1] + (to[1] - from[1]) * t - drop,
      from[2] + (to[2] - from[2]) * t,
    ];
  };
  for (let step = 0; step < steps; step++) model.bar(at(step), at(step + 1), radius, "#3A3440");
}
