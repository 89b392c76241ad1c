import { mix } from "../../lib/colour";
import type { Model } from "../model/Model";

/** Clothes of a sitting person below the belt. */
export interface Lower {
  readonly cloth: { readonly base: string; readonly shade: string };
  readonly skirt?: boolean;
}

/** Adds legs as solid shapes to a seat that is 43 cm high. The knees point to +z. */
export function addSittingLegs(seat: Model, { cloth, skirt }: Lower): void {
  const color = mix(cloth.base, cloth.shade, 0.5);
  if (skirt) addSkirt(seat, color);
  else addTrousers(seat, color);
  for (const side of [-1, 1]) seat.ball([side * 0.11, 0.04, 0.42], [0.045, 0.04, 0.11], "#3A3547");
}

function addTrousers(seat: Model, color: string): void {
  for (const side of [-1, 1]) {
    seat.bar([side * 0.09, 0.5, -0.02], [side * 0.11, 0.5, 0.36], 0.07, color);
    seat.bar([side * 0.11, 0.5, 0.36], [side * 0.11, 0.1, 0.38], 0.05, color);
  }
}

/** Adds a long skirt that covers the lap and hangs down from the knees. */
function addSkirt(seat: Model, color: string): void {
  seat.ball([0, 0.5, 0.18], [0.2, 0.1, 0.28], color);
  seat.tube([0, 0.09, 0.27], 0.2, 0.41, color, 0.86);
}
