import type { Material, Model } from "../model/Model";
import { paints } from "../model/materials";
import type { Time } from "../times";
import type { Point, Surface } from "../trace/scene";

/** A wall with windows. Lengths are in metres. */
interface WindowWall {
  /** Length along z. */
  length: number;
  height: number;
  /** Position along z and width of each window. */
  windows: readonly (readonly [number, number])[];
  sill: number;
  top: number;
  wall: Surface;
  /** Material of the wall below the windows. If omitted, the whole wall has one material. */
  wainscot?: Material;
  curtain?: Material;
}

const THICK = 0.18;

/** Adds a wall at x = 0 along +z, to the left of a room. Daylight falls into the room through the windows. */
export function addWindowWall(model: Model, time: Time, options: WindowWall): void {
  const { length, height, windows, sill, top, wainscot, curtain } = options;
  const wall = { ...options.wall, seamless: true };
  model.box([-THICK, 0, 0], [THICK, sill, length], wall);
  model.box([-THICK, top, 0], [THICK, height - top, length], wall);
  const ledge = (from: number, width: number) =>
    model.box([-THICK - 0.02, sill - 0.045, from], [THICK + 0.08, 0.045, width], paints.white);
  if (wainscot) {
    model.box([-0.01, 0, 0], [0.03, sill - 0.05, length], wainscot);
    ledge(0, length);
  }
  let z = 0;
  for (const [start, width] of windows) {
    model.box([-THICK, sill, z], [THICK, top - sill, start - z], wall);
    z = start + width;
    addWindowFrame(model.at(0, sill, start), width, top - sill);
    if (!wainscot) ledge(start - 0.06, width + 0.12);
    if (curtain) addCurtain(model.at(0.07, sill - 0.12, start + width), top - sill + 0.24, curtain);
    const middle: Point = [-0.02, (sill + top) / 2, start + width / 2];
    model.lamp(middle, [0, 0, width / 2], [0, -(top - sill) / 2, 0], time.sky);
  }
  model.box([-THICK, sill, z], [THICK, top - sill, length - z], wall);
  if (curtain) model.bar([0.07, top + 0.13, 0], [0.07, top + 0.13, length], 0.014, paints.darkWood);
}

/** Adds the frame of a window: casements below, slightly open glass slats above. */
function addWindowFrame(frame: Model, width: number, height: number): void {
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

/** Adds an open curtain. `height` is its length in metres. */
function addCurtain(curtain: Model, height: number, cloth: Material): void {
  for (let i = 0; i < 5; i++) curtain.tube([0.012 * (i % 2), 0, 0.02 + i * 0.065], 0.042, height, cloth, 0.9);
}
