/*
 * Builds a sofa from boxes and tubes of one cloth, then leans the given cushions against its back.
 */
import type { Material, Model } from "../model/Model";
import { paints } from "../model/materials";

/** Adds a sofa for three people along x, with cushions. The back of the sofa is toward +z. */
export function addSofa(seat: Model, cloth: string, cushions: readonly Material[]): void {
  seat.box([-1, 0.1, -0.4], [2, 0.26, 0.8], cloth);
  // Steps of 0.66 with a width of 0.64 leave a gap of 2 cm between neighbouring seats.
  for (const x of [-0.98, -0.32, 0.34]) seat.box([x, 0.34, -0.42], [0.64, 0.13, 0.66], cloth);
  for (const x of [-0.98, -0.32, 0.34]) seat.box([x, 0.44, 0.2], [0.64, 0.46, 0.16], cloth, { tilt: 0.14 });
  seat.box([-1.02, 0.1, 0.32], [2.04, 0.72, 0.12], cloth);
  for (const x of [-1.16, 0.98]) {
    seat.box([x, 0.08, -0.42], [0.18, 0.5, 0.84], cloth);
    seat.tube([x + 0.09, 0.18, 0], 0.1, 0.82, cloth, 1, { tilt: Math.PI / 2 });
  }
  // Even indexes go to the left end and odd ones to the right, so a third cushion would coincide
  // with the first.
  cushions.forEach((cushion, i) => {
    const pose = { turn: i % 2 ? 0.3 : -0.35, tilt: 0.3 };
    seat.ball([i % 2 ? 0.68 : -0.7, 0.66, 0.08], [0.19, 0.17, 0.08], cushion, pose);
  });
  for (const x of [-0.9, 0.82]) seat.box([x, 0, -0.34], [0.07, 0.1, 0.07], paints.darkWood);
}
