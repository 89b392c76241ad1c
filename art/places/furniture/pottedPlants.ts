/*
 * Models two kinds of plants from stretched balls as leaves, in greens shared with the trees. Each
 * call makes its own dice from the seed.
 */
import { dice } from "../develop/noise";
import type { Material, Model } from "../model/Model";
import { bright, greens, light, middle } from "./tree";

/** Long bowed leaves around a stem: a banana plant, or a potted palm when small. */
export function bananaPlant(model: Model, height: number, seed = 1): void {
  const roll = dice(seed * 331 + 7);
  model.tube([0, 0, 0], height * 0.05, height * 0.6, "#A8B070", 0.7);
  for (let i = 0; i < 8; i++) {
    // Eight steps of 0.8 radians go about once round the stem, and the dice shift each leaf a
    // little.
    const blade = model.at(0, height * 0.55, 0, i * 0.8 + roll() * 0.5);
    const rise = 0.25 + 0.5 * roll();
    const color = [light, bright, middle][i % 3];
    const length = height * 0.26;
    blade.ball([length * 0.8, length * rise * 1.5, 0], [length, height * 0.012, height * 0.07], color, {
      roll: rise,
    });
    // The outer half of the leaf overlaps the first and tips down by 0.25 where that one rises,
    // which gives the bow. Both scale with `length`, so the joint holds at any height.
    blade.ball([length * 2.3, length * rise * 2.1, 0], [length * 0.8, height * 0.012, height * 0.06], color, {
      roll: -0.25,
    });
  }
}

/** A clay pot with a bushy plant, about `size` metres high. */
export function pottedPlant(model: Model, size: number, pot: Material = "#C46545", seed = 1): void {
  const roll = dice(seed * 97 + 5);
  model.tube([0, 0, 0], size * 0.17, size * 0.34, pot, 1.3);
  model.tube([0, size * 0.31, 0], size * 0.24, size * 0.05, pot);
  for (let i = 0; i < 16; i++) {
    const angle = i * 2.4;
    const out = size * (0.06 + 0.22 * roll());
    const y = size * (0.46 + 0.44 * roll());
    const turn = { turn: -angle, roll: 0.7 + roll() * 0.5 };
    const color = greens[i % 4];
    model.ball(
      [Math.cos(angle) * out, y, Math.sin(angle) * out],
      [size * 0.19, size * 0.02, size * 0.065],
      color,
      turn,
    );
  }
}
