import { area, ink, shape } from "../../lib/svg";
import { drawing } from "../model/drawing";
import type { Model } from "../model/Model";
import { surface } from "../model/materials";
import type { Point } from "../trace/scene";

/** Main colour, shadow and contour of a bag. */
type Cloth = readonly [string, string, string];

export const bagCloths = {
  blue: ["#4A7FAE", "#35618C", "#233F5E"],
  red: ["#CF5F48", "#A64635", "#6A2A24"],
  teal: ["#36A09B", "#247B79", "#17504F"],
  leather: ["#A87750", "#83573A", "#573724"],
} satisfies Record<string, Cloth>;

/**
 * Adds a drawing of a bag as an upright board that faces the camera. The drawing has 100 × 120 units and is 46 cm high.
 */
function addUprightDrawing(foot: Model, eye: Point, content: string): void {
  const picture = drawing(100, 120, `<g transform="translate(50 0)">${content}</g>`, 3);
  const bag = foot.at(0, 0, 0, foot.bearing(eye) + Math.PI);
  bag.board([0, 0, 0], [0.383, 0.46], surface("#FFFFFF", { picture, crisp: true }));
}

/** Adds a school backpack whose pocket faces the camera. */
export function addBackpack(foot: Model, eye: Point, [base, shade, line]: Cloth): void {
  const look = { fill: base, line, lineWidth: 1.6 };
  const sides = area("20,10 34,40 34,120 50,120 50,10", shade) + ink("-30,40 -33,80 -28,112", 5, shade);
  addUprightDrawing(
    foot,
    eye,
    [
      `<path d="M-9 16V8Q0 0 9 8v8" fill="none" stroke="${line}" stroke-width="4"/>`,
      shape("-40,52 -46,60 -47,104 -38,112 38,112 47,104 46,60 40,52", { ...look, fill: shade }),
      shape("-38,112 -39,60 -34,30 -18,14 0,11 18,14 34,30 39,60 38,112 30,118 0,119 -30,118", {
        ...look,
        inside: sides,
      }),
      ink("-33,46 -20,26 0,21 20,26 33,46", 1.8, line, { start: 1, end: 1 }),
      shape("-28,70* 28,70* 30,104 24,111 -24,111 -30,104", {
        ...look,
        inside: area("-40,70 40,70 40,77 -40,77", shade),
      }),
      ink("-25,79 0,80 25,79", 1.4, line, { start: 1, end: 1 }),
      area("-3,78 3,78 2,88 -2,88", "#E8D8B8"),
    ].join(""),
  );
}

/** SVG path data of the strap of a satchel. It hangs over a corner of the satchel. */
const strap = "M-34 60C-30 34 14 30 30 44C46 58 48 84 46 116";

/** Adds a satchel with a flap and a long strap. */
export function addSatchel(foot: Model, eye: Point, [base, shade, line]: Cloth): void {
  const look = { fill: base, line, lineWidth: 1.6 };
  addUprightDrawing(
    foot,
    eye,
    [
      `<path d="${strap}" fill="none" stroke="${line}" stroke-width="7"/><path d="${strap}" fill="none" stroke="${base}" stroke-width="4"/>`,
      shape("-42,60* 42,60* 45,112 38,118 -38,118 -45,112", { ...look, fill: shade }),
      shape("-44,56* 44,56* 46,84 40,94 0,97 -40,94 -46,84", {
        ...look,
        inside: ink("-40,88 0,92 40,88", 3, shade),
      }),
      ...[-22, 22].map((x) => area(`${x - 4},84* ${x + 4},84* ${x + 4},104* ${x - 4},104*`, line)),
      ...[-22, 22].map((x) => area(`${x - 5},92* ${x + 5},92* ${x + 5},99* ${x - 5},99*`, "#E0BE78")),
    ].join(""),
  );
}
