import type { Model } from "../model/Model";

/** What tells one person in the background from another. */
export interface Extra {
  hair?: string;
  skin?: string;
  top?: string;
  /** Long hair falls to the shoulders. */
  longHair?: boolean;
}

/**
 * Somebody in the background, sitting on a seat 43 cm high and looking along +z. Meant to be seen from
 * behind or from far away: a white shirt, a head of hair, elbows on the table.
 */
export function sittingPupil(
  seat: Model,
  { hair = "#3B3440", skin = "#D9A074", top = "#FBF8F2", longHair = false }: Extra = {},
): void {
  seat.ball([0, 0.5, 0.02], [0.17, 0.1, 0.17], "#7C8298");
  for (const x of [-0.09, 0.09]) {
    seat.bar([x, 0.5, 0.05], [x * 1.2, 0.5, 0.4], 0.07, "#7C8298");
    seat.bar([x * 1.2, 0.5, 0.4], [x * 1.2, 0.08, 0.42], 0.05, "#7C8298");
  }
  seat.taper([-0.16, 0.46, -0.09], [0.32, 0.42, 0.2], [1.14, 0.9], top);
  seat.ball([0, 0.87, 0.01], [0.195, 0.08, 0.105], top);
  for (const x of [-1, 1]) {
    seat.bar([x * 0.19, 0.86, 0.02], [x * 0.25, 0.66, 0.16], 0.052, top);
    seat.bar([x * 0.25, 0.66, 0.16], [x * 0.12, 0.74, 0.38], 0.036, skin);
  }
  seat.tube([0, 0.9, 0.02], 0.05, 0.1, skin);
  seat.ball([0, 1.07, 0.035], [0.092, 0.118, 0.1], skin);
  seat.ball([0, 1.1, 0.005], [0.108, 0.112, 0.112], hair);
  if (longHair) seat.ball([0, 1.0, -0.045], [0.1, 0.15, 0.07], hair);
}

/** Somebody standing or walking, seen from far away, looking along +z. */
export function standingPupil(
  foot: Model,
  { hair = "#3B3440", skin = "#D9A074", top = "#FBF8F2", longHair = false }: Extra = {},
): void {
  for (const x of [-1, 1]) {
    foot.bar([x * 0.09, 0.05, x * 0.06], [x * 0.08, 0.84, 0], 0.07, "#7C8298");
    foot.ball([x * 0.09, 0.04, x * 0.06 + 0.05], [0.05, 0.04, 0.1], "#3A3547");
    foot.bar([x * 0.2, 1.36, 0], [x * 0.25, 1.08, x * 0.04], 0.05, top);
    foot.bar([x * 0.25, 1.08, x * 0.04], [x * 0.23, 0.82, x * 0.1 + 0.05], 0.036, skin);
  }
  foot.taper([-0.155, 0.82, -0.09], [0.31, 0.55, 0.19], [1.16, 0.95], top);
  foot.ball([0, 1.37, 0.005], [0.2, 0.08, 0.1], top);
  foot.tube([0, 1.4, 0.01], 0.05, 0.1, skin);
  foot.ball([0, 1.57, 0.02], [0.092, 0.118, 0.1], skin);
  foot.ball([0, 1.6, -0.01], [0.108, 0.112, 0.112], hair);
  if (longHair) foot.ball([0, 1.5, -0.05], [0.1, 0.15, 0.07], hair);
}
