import { type CurvePoint, mapPoints, type Points } from "../lib/curves";
import { area, ink, shape } from "../lib/svg";
import type { Skin } from "./materials";

/** Pose of a hand: relaxed, flat on something, closed around a strap or a glass, holding a spoon, or pointing. */
type HandPose = "rest" | "flat" | "hold" | "pinch" | "point";

/** Pose and position of a hand. `x` and `y` are the wrist. At an `angle` of 0 degrees the fingers point down. */
export interface HandPosition {
  readonly pose: HandPose;
  readonly x: number;
  readonly y: number;
  readonly angle: number;
  /** Whether the thumb is on the left instead of the right. */
  readonly thumbLeft?: boolean;
  readonly size?: number;
}

/** Drawing of a hand in separate parts, so that hand and forearm can share one contour. */
export interface HandParts {
  readonly outline: CurvePoint[];
  readonly shadows: string;
  /** SVG of details over the outline, such as lines between the fingers. */
  readonly details: string;
}

/** Shape of a hand with the wrist at 0,0, the fingers pointing down and the thumb on the right. */
interface HandModel {
  readonly outline: Points;
  /** Outline of the fingertips, which are in the shadow. */
  readonly tips?: Points;
  details(skin: Skin): string;
}

export function handParts(place: HandPosition, skin: Skin): HandParts {
  const { pose, x, y, angle, thumbLeft, size = 1 } = place;
  const { outline, tips, details } = poses[pose];
  const across = thumbLeft ? -size : size;
  const turn = (angle * Math.PI) / 180;
  const placed = (drawing: string) =>
    `<g transform="translate(${x} ${y}) rotate(${angle}) scale(${across} ${size})">${drawing}</g>`;
  return {
    outline: mapPoints(outline, (px, py) => [
      x + px * across * Math.cos(turn) - py * size * Math.sin(turn),
      y + px * across * Math.sin(turn) + py * size * Math.cos(turn),
    ]),
    shadows: tips ? placed(area(tips, skin.shade)) : "",
    details: placed(details(skin)),
  };
}

/** Draws lines between the fingers, from the tips toward the knuckles. */
const drawCreases = ({ line }: Skin, ...ways: string[]): string =>
  ways.map((way) => ink(way, 1.7, line, { start: 1, end: 0.1, peak: 0.1 })).join("");

const drawKnuckles = ({ detail }: Skin, ...ways: string[]): string =>
  ways.map((way) => ink(way, 1.3, detail, {}, 'opacity=".8"')).join("");

const poses: Record<HandPose, HandModel> = {
  rest: {
    outline: `-13,-14* -14,4 -18,22 -19,42 -18,58 -14,71 -8,73* -4,80 2,82 6,76* 11,76 15,68 15,52 16,46*
      21,51 26,46 26,34 21,16 14,0 13,-14*`,
    details: (skin) =>
      drawCreases(skin, "-8,73 -10,60 -9,46", "6,76 3,62 2,48", "16,46 13,34 13,22") +
      drawKnuckles(skin, "-10,40 -6,38"),
  },
  flat: {
    outline: `-14,-14* -15,4 -20,20 -23,36 -28,50 -31,62 -27,69 -21,66 -18,61* -18,72 -15,80 -8,79 -5,72*
      -3,82 3,87 9,82 10,74* 14,79 20,77 22,68 22,52 22,36* 29,46 36,51 42,46 39,34 28,14 17,0 14,-14*`,
    details: (skin) =>
      drawCreases(skin, "-18,61 -15,50 -12,40", "-5,72 -3,56 -2,42", "10,74 9,56 8,42") +
      drawKnuckles(skin, "-19,37 -14,35 -10,37", "-7,38 -2,36 3,38", "5,38 11,36 16,39"),
  },
  hold: {
    outline: `-14,-14* -16,4 -21,18 -26,34 -28,46 -24,55 -16,54* -12,62 -4,62 -1,57* 4,65 12,65 14,58* 20,62
      27,57 28,46 25,30* 33,40 41,45 48,40 46,28 34,11 20,-2 14,-14*`,
    tips: "-30,48 -14,50 14,56 30,50 34,80 -34,80",
    details: (skin) =>
      drawCreases(skin, "-16,54 -15,44 -12,34", "-1,57 -1,46 0,35", "14,58 13,46 12,35", "25,30 21,22 18,18"),
  },
  // Thumb and forefinger touch each other. The other fingers are bent next to them.
  pinch: {
    outline: `-13,-14* -15,4 -20,18 -25,32 -27,43 -23,51 -16,50* -14,57 -7,59 -2,55* 1,64 8,72 14,71* 21,67 27,54
      28,38 22,18 14,2 13,-14*`,
    tips: "-30,44 -14,48 0,52 8,74 -30,76",
    details: (skin) =>
      drawCreases(skin, "-16,50 -16,40 -13,31", "-2,55 -3,44 -2,33", "14,71 15,56 10,40 8,24") +
      drawKnuckles(skin, "-21,32 -16,29 -12,30", "-9,31 -4,28 1,30"),
  },
  // Seen from the palm: the forefinger is stretched, the thumb holds the three other fingers.
  point: {
    outline: `-14,-14* -16,2 -21,16 -25,30 -25,42 -19,49* -14,54 -7,54 -3,52* 1,57 7,57 9,52* 9,70 10,88 16,95
      23,90 24,70 24,46 26,28 25,14 18,0 14,-14*`,
    details: (skin) => {
      const finger = (points: string) => shape(points, { fill: skin.base, line: skin.line, lineWidth: 1.5 });
      return [
        finger("-25,42 -24,28 -18,22 -13,27 -14,44 -19,50"),
        finger("-14,44 -13,26 -7,21 -2,26 -2,46 -8,55"),
        finger("-2,46 -2,27 4,22 10,27 10,48 4,58"),
        area("21,10 24,18 20,29 9,36 -4,37 -9,31 -5,26 5,24 10,15 12,8", skin.base),
        ink("26,17 20,29 9,36 -4,37 -9,31 -5,26 5,24 10,15 10,6", 1.7, skin.line, { start: 1, end: 0.2 }),
      ].join("");
    },
  },
};
