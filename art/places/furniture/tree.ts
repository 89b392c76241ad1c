import { seededRandom } from "../../lib/seededRandom";
import type { Material, Model } from "../model/Model";
import { surface } from "../model/materials";

const leaf = (color: string) => surface(color, { leaf: true });
const shade = leaf("#4F8A50");
const middle = leaf("#5F9E55");
const light = leaf("#79B55F");
const bright = leaf("#93C56E");
const bark = "#8A6248";

/** Greens of trees, grass and hedges. */
export const greens: readonly Material[] = [middle, light, shade, bright];

interface Tree {
  height: number;
  crown: number;
  seed: number;
  /** Number of balls of foliage in each part of the crown. A distant tree needs fewer balls. */
  detail?: number;
}

/** Adds a broad tree. Its foliage consists of many small balls, bright ones above and dark ones below. */
export function addTree(model: Model, { height, crown, seed, detail = 26 }: Tree): void {
  const random = seededRandom(seed * 7919 + 13);
  model.tube([0, 0, 0], 0.11 * crown, height + crown * 0.3, bark, 0.6);
  for (let part = 0; part < 9; part++) {
    const angle = part * 0.7 + random();
    const reach = crown * (0.35 + 0.45 * random());
    const radius = crown * (0.36 + 0.14 * random());
    const x = Math.cos(angle) * reach;
    const y = height + 0.35 * crown + (random() * 1.5 - 0.35) * crown * 0.55;
    const z = Math.sin(angle) * reach;
    if (part % 3 === 0) model.bar([0, height * 0.8, 0], [x * 0.8, y, z * 0.8], 0.04 * crown, bark);
    model.ball([x, y, z], radius * 0.9, shade);
    for (let i = 0; i < detail; i++) {
      const around = random() * 2 * Math.PI;
      const up = random() * 1.7 - 0.7;
      const out = Math.sqrt(Math.max(0, 1 - up * up)) * radius;
      const color = up > 0.35 ? bright : up > -0.1 ? light : random() < 0.5 ? middle : shade;
      const size = radius * (0.16 + 0.14 * random()) * Math.min(1, Math.sqrt(30 / detail));
      model.ball([x + Math.cos(around) * out, y + up * radius, z + Math.sin(around) * out], size, color);
    }
  }
}

/** Adds a hedge from the origin along x. */
export function addHedge(model: Model, length: number, height = 0.45): void {
  const random = seededRandom(77);
  for (let x = 0; x < length; x += height * 0.42) {
    const radius = height * (0.42 + 0.2 * random());
    const color = greens[Math.floor(random() * 4)];
    model.ball([x, height * 0.45, (random() - 0.5) * height * 0.5], radius, color);
    model.ball(
      [x + height * 0.2, height * 0.8, (random() - 0.5) * height * 0.4],
      radius * 0.6,
      random() < 0.6 ? light : bright,
    );
  }
}
