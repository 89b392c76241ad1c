/*
 * Builds a chair and a place setting from boxes and tubes, each around its own origin near the
 * middle.
 */
import type { Material, Model } from "../model/Model";
import { paints } from "../model/materials";

/** Adds a dining chair that faces +z. */
export function addDiningChair(chair: Model, seat: Material = "#C98A86"): void {
  for (const x of [-0.19, 0.155]) {
    chair.box([x, 0, 0.15], [0.035, 0.44, 0.035], paints.darkWood);
    // The back posts run from the floor to 0.95, so they serve as legs and as backrest; the slats
    // below share their tilt of -0.05 to stay in line with them.
    chair.box([x, 0, -0.21], [0.035, 0.95, 0.035], paints.darkWood, { tilt: -0.05 });
  }
  chair.box([-0.2, 0.42, -0.19], [0.4, 0.03, 0.38], paints.darkWood);
  chair.box([-0.18, 0.45, -0.17], [0.36, 0.035, 0.34], seat);
  for (const y of [0.62, 0.74, 0.86])
    chair.box([-0.17, y, -0.235], [0.34, 0.06, 0.02], paints.wood, { tilt: -0.05 });
}

/** Adds an empty plate with a fork and a spoon. */
export function addTableSetting(plate: Model): void {
  plate.tube([0, 0, 0], 0.07, 0.014, "#2F6E8C", 1.75);
  plate.tube([0, 0.013, 0], 0.088, 0.003, "#C9CCC4");
  for (const x of [-0.15, 0.15]) plate.box([x - 0.009, 0, -0.08], [0.018, 0.005, 0.17], paints.steel);
}
