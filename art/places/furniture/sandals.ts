import type { Model } from "../model/Model";

/** Adds a pair of men's sandals, whose tips point to +z. */
export function addSandals(pair: Model): void {
  for (const x of [-0.07, 0.07]) {
    pair.ball([x, 0.015, 0.04], [0.052, 0.015, 0.09], "#6A4632");
    pair.ball([x, 0.015, -0.07], [0.044, 0.015, 0.07], "#6A4632");
    pair.bar([x - 0.045, 0.02, 0.0], [x, 0.06, 0.05], 0.011, "#3F3040");
    pair.bar([x + 0.045, 0.02, 0.0], [x, 0.06, 0.05], 0.011, "#3F3040");
  }
}
