/*
 * Places furniture in the frame of the left wall, where positive x leads into the room. The sofa,
 * low table, fan and sewing machine are there at all times of day; the early return keeps the
 * standing lamp for the night.
 */
import { addBookPile } from "./furniture/books";
import { addCrispBowl } from "./furniture/crispBowl";
import { addStandingFan } from "./furniture/fans";
import { addSewingMachine } from "./furniture/sewingMachine";
import { addSofa } from "./furniture/sofa";
import type { Model } from "./model/Model";
import { paints, surface } from "./model/materials";
import { batik } from "./model/patterns";
import type { Time } from "./times";

/** Adds the furniture along the left wall: a sofa, a low table, a fan and the mother's sewing machine. */
export function addSittingCorner(wall: Model, time: Time, addToSofa?: (edge: Model) => void): void {
  const seat = wall.at(0.55, 0, 2.25, -Math.PI / 2);
  // The list is empty when people are added to the sofa, so these two colours show just on an
  // empty one.
  addSofa(seat, "#6F9A98", addToSofa ? [] : [batik("#D9A05A", "#8A4A34", 0.1), "#C98A86"]);
  addToSofa?.(seat.at(0, 0.47, -0.44));
  const low = wall.at(1.6, 0, 2.25, -Math.PI / 2);
  low.box([-0.5, 0.34, -0.26], [1, 0.035, 0.52], paints.wood);
  for (const x of [-0.44, 0.39])
    for (const z of [-0.21, 0.16]) low.box([x, 0, z], [0.05, 0.34, 0.05], paints.darkWood);
  addBookPile(low.at(-0.2, 0.375, 0, 0.4), ["#4A5E86", "#C9544A"]);
  addCrispBowl(low.at(0.2, 0.375, 0));
  addStandingFan(wall.at(0.36, 0, 3.7, -0.9));
  addSewingMachine(wall.at(0.42, 0, -0.5, -Math.PI / 2));
  if (time.name !== "night") return;
  const lamp = wall.at(0.45, 0, 0.75);
  lamp.tube([0, 0, 0], 0.14, 0.03, paints.darkWood);
  lamp.tube([0, 0.03, 0], 0.014, 1.3, paints.darkWood);
  lamp.tube([0, 1.3, 0], 0.19, 0.24, surface("#F2C896", { glow: [1.7, 1.05, 0.5] }), 0.7);
  // One light lies below the shade and one above its top at 1.54. The second has its edges
  // swapped, so their cross product points up instead of down.
  lamp.lamp([0, 1.28, 0], [0.14, 0, 0], [0, 0, 0.14], [80, 52, 28]);
  lamp.lamp([0, 1.56, 0], [0, 0, 0.12], [0.12, 0, 0], [60, 38, 20]);
}
