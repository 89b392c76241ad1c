import { type CurvePoint, mapPoints } from "../lib/curves";
import { area, ink, union } from "../lib/svg";
import { type Joint, limb, spine } from "./limb";
import type { Skin } from "./materials";

/** What a hand does: hangs down, lies flat, grips a strap or an edge, or points. */
export type HandPose = "rest" | "flat" | "grip" | "point";

/** Where a hand is: at the wrist, its fingers turned by `angle` degrees from pointing down. */
export interface HandPlace {
  readonly pose: HandPose;
  readonly x: number;
  readonly y: number;
  readonly angle: number;
  /** The thumb lies on the left instead of the right. */
  readonly thumbLeft?: boolean;
}

/** The parts of a hand, so that a bare forearm can share its contour. */
export interface HandParts {
  readonly flesh: readonly CurvePoint[][];
  readonly shadows: string;
  /** Drawn on top: lines between the fingers, folded fingers. */
  readonly details: string;
}

/** Hands are modelled with the wrist at 0,0, the fingers downward and the thumb on the right. */
interface HandModel {
  readonly flesh: readonly (readonly Joint[])[];
  readonly shadows: string;
  readonly details: string;
}

export function handParts({ pose, x, y, angle, thumbLeft }: HandPlace, skin: Skin): HandParts {
  const { flesh, shadows, details } = poses[pose](skin);
  const flip = thumbLeft ? -1 : 1;
  const turn = (angle * Math.PI) / 180;
  const place = (px: number, py: number): [number, number] => [
    x + px * flip * Math.cos(turn) - py * Math.sin(turn),
    y + px * flip * Math.sin(turn) + py * Math.cos(turn),
  ];
  const placed = (drawing: string) =>
    `<g transform="translate(${x} ${y}) rotate(${angle}) scale(${flip} 1)">${drawing}</g>`;
  return {
    flesh: flesh.map((joints) => mapPoints(limb(joints, "end"), place)),
    shadows: placed(shadows),
    details: placed(details),
  };
}

const palm = spine("1,-16,30 0,6,35 -1,28,43 -1,40,42");

const sideShadow = (skin: Skin) =>
  area("-40,0 -17,0 -16,20 -19,44 -24,92 -44,92", skin.shade, 'opacity=".75"');

const creases = (skin: Skin, ...ways: string[]): string =>
  ways.map((way) => ink(way, 1.5, skin.line, { start: 0.1, end: 1, peak: 0.9 })).join("");

const poses: Record<HandPose, (skin: Skin) => HandModel> = {
  rest: (skin) => ({
    flesh: [
      spine("1,-16,28 0,6,31 -1,28,35 -1,40,34"),
      spine("-12,38,11 -14,56,11 -11,72,8.5"),
      spine("-4,40,12 -5,64,11.5 -1,82,9"),
      spine("6,40,12 6,62,11.5 9,79,9"),
      spine("9,4,17 18,24,13 18,44,9.5"),
    ],
    shadows: sideShadow(skin),
    details: creases(skin, "-8,42 -9.5,62", "1,42 1,68", "13,44 11,28 10,18"),
  }),
  flat: (skin) => ({
    flesh: [
      palm,
      spine("-16.5,40,11 -21,58,10.5 -24,74,8.5"),
      spine("-6.5,44,12 -9,66,11.5 -11.5,87,9"),
      spine("4.5,44,12.5 4,70,12 2.5,92,9.5"),
      spine("15,41,12 16.5,62,11.5 15.5,83,9"),
      spine("11,6,20 25,24,14 31,46,10"),
    ],
    shadows: sideShadow(skin),
    details: creases(skin, "-11.5,44 -15.5,62", "-1,46 -2.8,70", "10,45 10.6,68"),
  }),
  grip: (skin) => ({
    flesh: [
      palm,
      spine("-16,36,12 -17,50,12"),
      spine("-5.5,40,12.5 -6,56,12.5"),
      spine("5.5,40,12.5 5.5,57,12.5"),
      spine("16,36,12.5 16.5,52,12.5"),
      spine("11,4,20 24,18,14.5 26,34,11.5"),
    ],
    shadows: sideShadow(skin) + area("-30,58 -10,62 12,63 30,57 30,80 -30,80", skin.shade),
    details: creases(skin, "-11,40 -11.5,57", "0,42 0,62", "11,41 11,60"),
  }),
  // Seen from the palm: three fingers folded down, the thumb across them.
  point: (skin) => {
    const folded: Joint[][] = [
      spine("-15,41,10 -13.5,27,10.5"),
      spine("-5.5,45,11 -4.5,27,11"),
      spine("4.5,45,11 5,28,11"),
    ];
    const thumb = spine("17,6,16 14,20,14 -1,25,10");
    const part = (joints: readonly Joint[]) =>
      union([limb(joints, "both")], { fill: skin.base, line: skin.line, lineWidth: 1.6 });
    return {
      flesh: [spine("1,-16,30 0,6,35 -1,28,43 -1,36,41"), spine("14,30,13 15.5,60,12.5 15,88,9.5")],
      shadows: sideShadow(skin),
      details: folded.map(part).join("") + part(thumb) + area("11,-6 25,4 21,12 10,8", skin.base),
    };
  },
};
