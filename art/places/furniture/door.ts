import type { Material, Model } from "../model/Model";
import { paints } from "../model/materials";

/**
 * Size in metres. `color` is the material of the door, `glass` of its upper panels, and `panel` of its lower panels.
 */
interface Door {
  width?: number;
  height?: number;
  color?: Material;
  glass?: Material;
  panel?: Material;
}

/** Adds a closed door whose front faces -z. The origin is the door's lower left corner. */
export function addDoor(
  model: Model,
  { width = 0.94, height = 2.1, color = "#B77B4B", glass, panel = paints.wood }: Door = {},
): void {
  model.box([-0.06, 0, -0.06], [0.06, height + 0.06, 0.1], paints.darkWood);
  model.box([width, 0, -0.06], [0.06, height + 0.06, 0.1], paints.darkWood);
  model.box([-0.06, height, -0.06], [width + 0.12, 0.06, 0.1], paints.darkWood);
  model.box([0, 0, -0.03], [width, height, 0.05], color);
  const half = (width - 0.36) / 2;
  for (const x of [0.12, 0.24 + half]) {
    model.box([x, height * 0.56, -0.042], [half, height * 0.34, 0.02], glass ?? panel);
    model.box([x, 0.2, -0.038], [half, height * 0.3, 0.02], panel);
  }
  model.tube([width - 0.07, 1, -0.07], 0.022, 0.05, paints.brass, 1, { tilt: Math.PI / 2 });
}
