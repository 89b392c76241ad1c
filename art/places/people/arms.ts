import { mapPoints, round } from "../../lib/curves";
import { ink, union } from "../../lib/svg";
import { direction, interpolate, type Vector2 } from "../../lib/vector2";
import { clothInks, type Ink, LINE, skins } from "./inks";
import type { Pupil } from "./Pupil";

/** Outline of a hand that points to the right, without its thumb. */
const palm = "-14,-13 4,-18 22,-17 38,-9 42,0 36,10 18,17 0,18 -14,13";
const thumb = "-6,-10 6,-28 18,-32 22,-24 10,-10";

/** SVG of an arm in two layers. If the arm is on a table, the chest covers `upper`, and `lower` covers the chest. */
export interface Arm {
  readonly upper: string;
  readonly lower: string;
}

/** Draws an arm from its joints. The sleeves are long if the person wears a jacket or a veil, otherwise short. */
export function drawBentArm(
  pupil: Pupil,
  shoulderX: number,
  elbow: Vector2,
  wrist: Vector2,
  handTurn = 0,
): Arm {
  const skin = skins[pupil.skin ?? "tan"];
  const shoulder: Vector2 = [shoulderX, 292];
  const lower = drawForearm(elbow, wrist, handTurn, skin);
  if (pupil.jacket || pupil.hair === "veil") {
    const cloth = clothInks[pupil.jacket ?? "shirt"];
    const cuff = interpolate(elbow, wrist, 0.88);
    return {
      upper: drawArmPart(shoulder, elbow, 48, cloth),
      lower: lower + drawArmPart(elbow, cuff, 40, cloth),
    };
  }
  const hem = interpolate(shoulder, elbow, 0.62);
  return {
    upper: drawArmPart(shoulder, elbow, 35, skin) + drawArmPart(shoulder, hem, 54, clothInks.shirt),
    lower,
  };
}

/** Draws a straight piece of an arm or a sleeve, with round ends. */
function drawArmPart(
  [ax, ay]: Vector2,
  [bx, by]: Vector2,
  width: number,
  { base, shade, line }: Ink,
): string {
  const stroke = (colour: string, thickness: number, shift = 0) =>
    `<path d="M${round(ax + shift)} ${round(ay + shift)}L${round(bx + shift)} ${round(by + shift)}" stroke="${colour}" stroke-width="${round(thickness)}" stroke-linecap="round"/>`;
  return stroke(line, width + 2 * LINE) + stroke(shade, width) + stroke(base, width * 0.76, -3);
}

/** Draws a forearm and its hand with one contour. */
function drawForearm(elbow: Vector2, wrist: Vector2, handTurn: number, skin: Ink): string {
  const [ex, ey] = elbow;
  const [wx, wy] = wrist;
  const [dx, dy] = direction(elbow, wrist);
  const beside = (x: number, y: number, across: number, along: number) =>
    `${round(x - dy * across + dx * along)},${round(y + dx * across + dy * along)}`;
  const arm = [
    beside(ex, ey, 17, 8),
    beside(ex, ey, 0, -17),
    beside(ex, ey, -17, 8),
    `${beside(wx, wy, -12, 6)}*`,
    `${beside(wx, wy, 12, 6)}*`,
  ].join(" ");
  const angle = Math.atan2(dy, dx) + (handTurn * Math.PI) / 180;
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  // Mirror hands that point to the left. Otherwise their thumb would be on the lower side.
  const flip = dx < 0 ? -1 : 1;
  const held = (points: string) =>
    mapPoints(points, (x, y) => [
      wx + dx * 10 + cos * x - sin * y * flip,
      wy + dy * 10 + sin * x + cos * y * flip,
    ]);
  const inside = [
    ink([beside(ex, ey, 13 * flip, 0), beside(wx, wy, 10 * flip, 0)].join(" "), 9, skin.shade, {
      start: 0.8,
      end: 0.4,
    }),
    ink(held("16,5 28,4 40,2"), 3, skin.shade),
  ].join("");
  return union([arm, held(thumb), held(palm)], { fill: skin.base, line: skin.line, lineWidth: LINE, inside });
}
