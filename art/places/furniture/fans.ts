import type { Model } from "../model/Model";
import { paints } from "../model/materials";

/** A standing fan, about a metre high. */
export function standingFan(fan: Model, color = "#7FC8D8"): void {
  fan.tube([0, 0, 0], 0.2, 0.05, paints.white, 0.8);
  fan.tube([0, 0.05, 0], 0.02, 0.95, paints.white);
  const head = fan.at(0, 1.08, -0.05, { tilt: 0.1 });
  head.tube([0, -0.07, 0.05], 0.07, 0.14, color, 0.8, { tilt: Math.PI / 2 });
  for (let blade = 0; blade < 3; blade++)
    head.at(0, 0, -0.06, { roll: blade * 2.094 }).box([-0.05, 0.02, 0], [0.1, 0.17, 0.01], color);
  for (let spoke = 0; spoke < 18; spoke++) {
    const [a, b] = [spoke, spoke + 1].map((step) => (step * Math.PI) / 9);
    head.bar(
      [Math.cos(a) * 0.23, Math.sin(a) * 0.23, -0.08],
      [Math.cos(b) * 0.23, Math.sin(b) * 0.23, -0.08],
      0.009,
      paints.white,
    );
    head.bar([0, 0, -0.11], [Math.cos(a) * 0.23, Math.sin(a) * 0.23, -0.08], 0.004, paints.white);
  }
}

/** A ceiling fan hanging from `height`; `turned` is where its blades stand. */
export function ceilingFan(fan: Model, height: number, turned: number): void {
  fan.tube([0, height - 0.45, 0], 0.018, 0.45, paints.white);
  fan.tube([0, height - 0.04, 0], 0.05, 0.04, paints.white);
  fan.tube([0, height - 0.53, 0], 0.1, 0.09, paints.white, 0.8);
  for (let i = 0; i < 3; i++) {
    const angle = turned + (i * 2 * Math.PI) / 3;
    const blade = fan.at(0, height - 0.49, 0, angle);
    blade.box([0.1, 0, -0.065], [0.56, 0.012, 0.13], "#E5D5BC", { tilt: 0.16 });
  }
}
