/*
 * Adds a potted plant whose 22 flat leaves are scattered by a random generator created from the
 * seed.
 */
import { seededRandom } from "../../lib/seededRandom";
import type { Material, Model } from "../model/Model";

const colors = ["#6FAE5A", "#5F9E55", "#4F8A50", "#8CC06A"];

/** Adds a clay pot with a bushy plant, about `size` metres high. */
export function addPottedPlant(model: Model, size: number, pot: Material = "#C46545", seed = 1): void {
  const random = seededRandom(seed * 97 + 5);
  model.tube([0, 0, 0], size * 0.17, size * 0.34, pot, 1.3);
  model.tube([0, size * 0.31, 0], size * 0.24, size * 0.05, pot);
  for (let i = 0; i < 22; i++) {
    const angle = i * 2.4;
    // Each leaf draws three numbers in a fixed order: distance, height, then roll. Another order
    // or an extra draw changes the look of existing plants.
    const out = size * (0.06 + 0.22 * random());
    const y = size * (0.46 + 0.44 * random());
    const turn = { turn: -angle, roll: 0.7 + random() * 0.5 };
    const color = colors[i % 4];
    model.ball(
      [Math.cos(angle) * out, y, Math.sin(angle) * out],
      [size * 0.17, size * 0.014, size * 0.07],
      color,
      turn,
    );
  }
}
