import type { Model } from "../model/Model";
import { paints } from "../model/materials";
import type { Point } from "../trace/scene";

/** A standing fan, about a metre high. */
export function standingFan(fan: Model, color = "#7FC8D8"): void {
  fan.tube([0, 0, 0], 0.2, 0.05, paints.white, 0.8);
  fan.tube([0, 0.05, 0], 0.02, 0.95, paints.white);
  const head = fan.at(0, 1.08, -0.05, { tilt: 0.1 });
  head.tube([0, -0.07, 0.05], 0.07, 0.14, color, 0.8, { tilt: Math.PI / 2 });
  fanHead(head, { radius: 0.23, depth: -0.06, blade: 0.17, color, spokes: 18, wire: 0.009 });
}

/** A small fan on the wall behind it, turned to the room. */
export function wallFan(fan: Model): void {
  fan.box([-0.05, -0.1, -0.12], [0.1, 0.2, 0.12], paints.white);
  const head = fan.at(0, 0, -0.24, { turn: 0.5, tilt: 0.15 });
  head.tube([0, -0.05, 0], 0.06, 0.12, paints.white, 1, { tilt: Math.PI / 2 });
  fanHead(head, { radius: 0.24, depth: -0.05, blade: 0.19, color: "#7FC8D8", spokes: 16, wire: 0.008 });
}

interface FanHead {
  /** Of the guard. */
  radius: number;
  /** Where the blades turn, along z; the guard bulges from there toward the viewer. */
  depth: number;
  /** Length and colour of a blade. */
  blade: number;
  color: string;
  spokes: number;
  /** Radius of the guard's ring. */
  wire: number;
}

/** Three blades behind a round guard of wire. */
function fanHead(head: Model, { radius, depth, blade, color, spokes, wire }: FanHead): void {
  for (let i = 0; i < 3; i++)
    head.at(0, 0, depth, { roll: i * 2.094 }).box([-0.05, 0.02, 0], [0.1, blade, 0.01], color);
  const onRing = (spoke: number): Point => {
    const angle = (spoke * Math.PI) / (spokes / 2);
    return [Math.cos(angle) * radius, Math.sin(angle) * radius, depth - 0.02];
  };
  for (let spoke = 0; spoke < spokes; spoke++) {
    head.bar(onRing(spoke), onRing(spoke + 1), wire, paints.white);
    head.bar([0, 0, depth - 0.05], onRing(spoke), 0.004, paints.white);
  }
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
