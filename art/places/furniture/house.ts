/*
 * Adds small houses and a water tank for the surroundings. A house has one corner of its walls at
 * the origin and extends towards +x and +z, with windows on the front only. Its roof material
 * comes from a map shared by all houses, so that the tiles of a main colour are made once.
 */
import type { Material, Model } from "../model/Model";
import { glowing, paints } from "../model/materials";
import { roofTiles } from "../model/patterns";
import type { Time } from "../times";

interface House {
  width: number;
  depth: number;
  storeys?: number;
  wall: Material;
  roof: readonly [string, string];
  time: Time;
  /** Seed that determines which windows are lit. */
  seed?: number;
}

const roofs = new Map<string, Material>();

const cachedRoof = ([color, shade]: readonly [string, string]): Material => {
  if (!roofs.has(color)) roofs.set(color, roofTiles(color, shade));
  return roofs.get(color)!;
};

/** Adds a small house with a tiled roof. The front faces -z. */
export function addHouse(
  model: Model,
  { width, depth, storeys = 1, wall, roof, time, seed = 0 }: House,
): void {
  const height = storeys * 3;
  model.box([0, 0, 0], [width, height, depth], wall);
  const windows = Math.floor(width / 2.3);
  for (let storey = 0; storey < storeys; storey++) {
    for (let i = 0; i < windows; i++) {
      // Every third window of a storey stays dark: with seed 0 the ground floor has 0 and 3 dark,
      // 1 and 2 lit. Each storey and each whole step of the seed shifts the pattern.
      const isLit = (i * 5 + storey * 4 + seed * 7) % 3 > 0;
      const glass =
        isLit && time.name !== "morning" && time.name !== "noon"
          ? glowing("#FFD68A", time.name === "night" ? 2.6 : 1.2)
          : "#6F8794";
      const x = 0.7 + (i * (width - 1.2)) / windows;
      model.box([x - 0.07, storey * 3 + 1, -0.06], [1.24, 1.24, 0.06], paints.white);
      model.box([x, storey * 3 + 1.07, -0.08], [1.1, 1.1, 0.06], glass);
      model.box([x + 0.52, storey * 3 + 1.07, -0.1], [0.06, 1.1, 0.05], paints.white);
    }
  }
  const rise = Math.min(width, depth) * 0.36;
  // The share of the roof's length that remains at the top. A house of 8 by 6 gives 3.2 / 9.6, a
  // ridge of 3.2 m; the minimum of 0.05 keeps it positive when the house is deep and narrow.
  const ridge = Math.max(0.05, (width - depth * 0.8) / (width + 1.6));
  model.box([-0.65, height - 0.1, -0.65], [width + 1.3, 0.14, depth + 1.3], "#E9D8BC");
  model.taper([-0.8, height, -0.8], [width + 1.6, rise, depth + 1.6], [ridge, 0.02], cachedRoof(roof));
}

/** Adds a water tank on a small tower. */
export function addWaterTank(model: Model, color = "#E08A45"): void {
  for (const x of [-0.5, 0.4]) for (const z of [-0.5, 0.4]) model.box([x, 0, z], [0.1, 1.6, 0.1], "#B9A79A");
  model.box([-0.6, 1.6, -0.6], [1.2, 0.1, 1.2], "#B9A79A");
  model.tube([0, 1.7, 0], 0.56, 1.1, color);
  model.tube([0, 2.8, 0], 0.56, 0.22, color, 0.35);
}
