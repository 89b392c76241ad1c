import type { Material, Model } from "../model/Model";
import { paints } from "../model/materials";
import type { Time } from "../times";

export interface WindowWall {
  /** Length along z from 0, and height. */
  length: number;
  height: number;
  /** Start and width of each window. */
  windows: readonly (readonly [number, number])[];
  sill: number;
  top: number;
  wall: Material;
  /** Lower part in another colour, up to the sill. */
  wainscot?: Material;
  curtain?: Material;
}

const THICK = 0.18;

/** A wall at x = 0 that runs along +z, the room to its right, with windows that let the daylight in. */
export function windowWall(model: Model, time: Time, options: WindowWall): void {
  const { length, height, windows, sill, top, wall, wainscot, curtain } = options;
  model.box([-THICK, 0, 0], [THICK, sill, length], wall);
  model.box([-THICK, top, 0], [THICK, height - top, length], wall);
  if (wainscot) model.box([-0.01, 0, 0], [0.03, sill - 0.05, length], wainscot);
  model.box([-THICK - 0.02, sill - 0.045, 0], [THICK + 0.08, 0.045, length], paints.white);
  let z = 0;
  for (const [start, width] of windows) {
    model.box([-THICK, sill, z], [THICK, top - sill, start - z], wall);
    z = start + width;
    windowFrame(model.at(0, sill, start), width, top - sill);
    if (curtain) hangCurtain(model.at(0.07, sill - 0.12, start + width), top - sill + 0.24, curtain);
    const light = time.sky;
    model.lamp(
      [-0.02, (sill + top) / 2, start + width / 2],
      [0, 0, width / 2],
      [0, -(top - sill) / 2, 0],
      light,
    );
  }
  model.box([-THICK, sill, z], [THICK, top - sill, length - z], wall);
  if (curtain) model.bar([0.07, top + 0.13, 0], [0.07, top + 0.13, length], 0.014, paints.darkWood);
}

/** Casements below, glass slats that are always a little open above. */
function windowFrame(frame: Model, width: number, height: number): void {
  const slats = height * 0.64;
  for (const share of [0, 0.5, 1])
    frame.box([-0.12, 0, share * (width - 0.05)], [0.07, height, 0.05], paints.white);
  frame.box([-0.12, slats - 0.05, 0], [0.07, 0.05, width], paints.white);
  frame.box([-0.12, height - 0.05, 0], [0.07, 0.05, width], paints.white);
  frame.box([-0.12, 0, 0], [0.07, 0.05, width], paints.white);
  const count = Math.floor((height - slats - 0.06) / 0.1);
  for (let i = 0; i < count; i++) {
    frame.box([-0.14, slats + 0.04 + i * 0.1, 0.03], [0.1, 0.01, width - 0.06], "#DCE9EA", { roll: -0.35 });
  }
}

/** A gathered curtain, drawn aside, hanging down `height` metres. */
function hangCurtain(curtain: Model, height: number, cloth: Material): void {
  for (let i = 0; i < 5; i++) curtain.tube([0.012 * (i % 2), 0, 0.02 + i * 0.065], 0.042, height, cloth, 0.9);
}

export interface Door {
  width?: number;
  height?: number;
  color?: Material;
  glass?: Material;
  panel?: Material;
}

/** A closed door in a wall that faces the viewer; its left foot is the origin. */
export function door(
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

/** A ceiling fan hanging from `height`; `turned` is where its blades stand. */
export function ceilingFan(fan: Model, height: number, turned: number): void {
  fan.tube([0, height - 0.45, 0], 0.018, 0.45, paints.white);
  fan.tube([0, height - 0.04, 0], 0.05, 0.04, paints.white);
  fan.tube([0, height - 0.53, 0], 0.1, 0.09, paints.white, 0.8);
  for (let i = 0; i < 3; i++) {
    const angle = turned + (i * 2 * Math.PI) / 3;
    const blade = fan.at(0, height - 0.49, 0, angle);
    blade.box([0.1, 0, -0.065], [0.56, 0.012, 0.13], "#E5D5BC", { tilt: 0.16 });
  }
}

/** A long lamp under the ceiling; dark by day. `light` is what it gives at full power. */
export function ceilingLamp(
  model: Model,
  time: Time,
  height: number,
  light: readonly [number, number, number],
): void {
  const shine = time.lamps;
  const tube =
    shine > 0
      ? { color: [1, 1, 1] as const, glow: [1.9 * shine, 1.8 * shine, 1.65 * shine] as const }
      : "#F4F4F0";
  model.box([-0.66, height - 0.05, -0.09], [1.32, 0.05, 0.18], paints.white);
  model.box([-0.62, height - 0.085, -0.03], [1.24, 0.035, 0.06], tube);
  if (shine > 0) {
    const [red, green, blue] = light;
    model.lamp([0, height - 0.1, 0], [0.62, 0, 0], [0, 0, 0.1], [red * shine, green * shine, blue * shine]);
  }
}
