import { seededRandom } from "../../lib/seededRandom";
import type { Model } from "../model/Model";

const colors = ["#7DB85C", "#5F9E55", "#94C768"];
/** Relative widths of a leaf from its stalk to its tip. */
const outline = [0.35, 0.8, 1, 0.95, 0.7, 0.3];

/** Adds a plant with broad, bent leaves: a banana plant, or a small palm for a pot. */
export function addBananaPlant(model: Model, height: number, seed = 1): void {
  const random = seededRandom(seed * 331 + 7);
  model.tube([0, 0, 0], height * 0.05, height * 0.55, "#A8B070", 0.7);
  for (let i = 0; i < 9; i++) {
    const leaf = model.at(0, height * 0.52, 0, i * 2.4 + random() * 0.4);
    addBowedLeaf(leaf, height * (0.42 + 0.16 * random()), 1.05 + 0.4 * random(), colors[i % 3]);
  }
}

/**
 * Adds a leaf along +x that bends down toward its tip. `rise` is the angle at which the leaf leaves the stalk, in
 * radians.
 */
function addBowedLeaf(leaf: Model, length: number, rise: number, color: string): void {
  const part = length / outline.length;
  let [x, y] = [0, 0];
  outline.forEach((width, i) => {
    const angle = rise - i * 0.34;
    const [dx, dy] = [Math.cos(angle) * part, Math.sin(angle) * part];
    const half = [part * 0.72, length * 0.012, length * 0.15 * width] as const;
    leaf.ball([x + dx / 2, y + dy / 2, 0], half, color, { roll: angle });
    x += dx;
    y += dy;
  });
}
