/*
 * Builds a table and a sewing machine from simple solids in one model, standing on y = 0, with the
 * table top ending at y = 0.76, where the machine begins.
 */
import type { Model } from "../model/Model";
import { paints, surface } from "../model/materials";

/** Adds an old sewing machine on a wooden table with iron legs, with a pink cloth under the needle. */
export function addSewingMachine(table: Model): void {
  table.box([-0.5, 0.72, -0.24], [1, 0.04, 0.48], paints.wood);
  for (const x of [-0.44, 0.4]) {
    table.bar([x, 0.02, -0.18], [x, 0.72, 0.05], 0.018, paints.iron);
    table.bar([x, 0.02, 0.18], [x, 0.72, -0.05], 0.018, paints.iron);
  }
  table.box([-0.3, 0.1, -0.14], [0.6, 0.03, 0.28], paints.iron);
  const black = surface("#3A3547", { gloss: 0.4 });
  table.box([-0.24, 0.76, -0.09], [0.46, 0.035, 0.18], black);
  table.taper([0.1, 0.79, -0.06], [0.11, 0.26, 0.12], [0.8, 0.8], black);
  table.box([-0.2, 0.97, -0.045], [0.4, 0.085, 0.09], black);
  table.box([-0.21, 0.86, -0.04], [0.07, 0.17, 0.08], black);
  table.tube([0.22, 0.93, 0], 0.08, 0.03, paints.steel, 1, { roll: Math.PI / 2 });
  table.tube([0, 1.055, 0], 0.02, 0.06, "#D8433A");
  table.box([-0.12, 1.0, -0.047], [0.2, 0.02, 0.005], paints.brass);
  const cloth = "#E9A3B0";
  // The base plate ends at y = 0.76 + 0.035 = 0.795, so the cloth starts 1 mm above it and the two
  // surfaces don't coincide.
  table.box([-0.42, 0.796, -0.2], [0.42, 0.012, 0.34], cloth, { turn: 0.1 });
  // Hangs just in front of the table edge at z = -0.24, as if the cloth fell over it.
  table.box([-0.4, 0.4, -0.255], [0.36, 0.4, 0.014], cloth, { tilt: 0.06 });
}
