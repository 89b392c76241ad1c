/*
 * Adds a yellow bowl with eight flat crisps spread round a ring of radius 0.07.
 */
import type { Model } from "../model/Model";

export function addCrispBowl(bowl: Model): void {
  bowl.tube([0, 0, 0], 0.1, 0.05, "#F2C23C", 1.4);
  for (let i = 0; i < 8; i++)
    bowl.ball([0.07 * Math.cos(i * 2.4), 0.068, 0.07 * Math.sin(i * 2.4)], [0.044, 0.014, 0.038], "#F0CE8A", {
      roll: i,
    });
}
