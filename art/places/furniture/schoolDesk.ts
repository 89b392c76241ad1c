import type { Material, Model } from "../model/Model";
import { paints } from "../model/materials";

/** Adds a wooden school chair that faces +z. */
export function addSchoolChair(chair: Model, seat: Material = "#DCA86F"): void {
  for (const x of [-0.18, 0.145]) {
    chair.box([x, 0, 0.13], [0.035, 0.43, 0.035], paints.darkWood);
    chair.box([x, 0, -0.19], [0.035, 0.84, 0.035], paints.darkWood, { tilt: -0.04 });
    chair.box([x + 0.005, 0.2, -0.16], [0.025, 0.03, 0.3], paints.darkWood);
  }
  chair.box([-0.2, 0.43, -0.17], [0.4, 0.028, 0.37], seat);
  chair.box([-0.185, 0.74, -0.225], [0.37, 0.12, 0.022], seat, { tilt: -0.08 });
  chair.box([-0.185, 0.59, -0.212], [0.37, 0.08, 0.022], seat, { tilt: -0.08 });
}

/**
 * Adds a desk with two chairs and returns the two groups with the chairs. `moved` (-1, 0 or 1) shifts and turns the
 * chairs a little.
 */
export function addSchoolDesk(desk: Model, top: Material, moved = 0): Model[] {
  desk.box([-0.58, 0.7, -0.24], [1.16, 0.035, 0.5], top);
  desk.box([-0.54, 0.56, -0.19], [1.08, 0.02, 0.4], paints.darkWood);
  desk.box([-0.54, 0.58, 0.2], [1.08, 0.12, 0.02], paints.wood);
  for (const x of [-0.54, 0.5]) {
    for (const z of [-0.2, 0.2]) desk.box([x, 0, z], [0.04, 0.7, 0.04], paints.darkWood);
    desk.box([x + 0.005, 0.14, -0.17], [0.03, 0.04, 0.38], paints.darkWood);
  }
  return [-1, 1].map((side) => {
    const gap = 0.05 * Math.abs(moved) * (1 + side * 0.5);
    const chair = desk.at(side * 0.28 + moved * 0.03, 0, -0.42 - gap, moved * side * 0.22);
    addSchoolChair(chair);
    return chair;
  });
}
