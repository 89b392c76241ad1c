/*
 * Draws sleeves from the joints of an arm, with most widths given as multiples of its `thickness`.
 * The short sleeve is a single shape without the arm; the long one includes the hand and joins an
 * upper part and a forearm into one contour. Points at the shoulder and armpit depend on `side`
 * alone, so the seam with the body stays in place when the arm turns.
 */
import type { CurvePoint } from "../lib/curves";
import { area, ink, shape, union } from "../lib/svg";
import { direction, interpolate, type Vector2 } from "../lib/vector2";
import type { DrawnArm } from "./arms";
import { handOfArm, isBent, skinLook } from "./bareArm";
import { limbOutline } from "./limb";
import type { Cloth, Skin } from "./materials";
import type { Jacket } from "./Person";

/**
 * Returns the direction that is perpendicular to an arm and points away from the body. `along` is the direction of the
 * arm.
 */
const outward = (side: -1 | 1, along: Vector2): Vector2 => [side * along[1], -side * along[0]];

export function drawShortSleeve({ shoulder, elbow, thickness, side }: DrawnArm, cloth: Cloth): string {
  const [x, y] = shoulder;
  const [hemX, hemY] = interpolate(shoulder, elbow, 0.6);
  const [alongX, alongY] = direction(shoulder, elbow);
  const [outX, outY] = outward(side, [alongX, alongY]);
  // Measures from the middle of the hem: the first number goes away from the body, the second
  // toward the elbow. For an arm hanging straight down on side 1 with the hem at 100,260, `at(10,
  // -4)` gives 110,256.
  const at = (acrossArm: number, alongArm: number): string =>
    `${hemX + outX * acrossArm + alongX * alongArm},${hemY + outY * acrossArm + alongY * alongArm}`;
  const half = thickness * 0.68;
  const pit = `${x - side * thickness * 0.42},${y + 78}`;
  const outline = [
    `${x - side * 25},${y - 38}*`,
    `${x - side * 2},${y - 30}`,
    `${x + side * thickness * 0.42},${y - 10}`,
    `${x + outX * thickness * 0.63 + alongX * 22},${y + outY * thickness * 0.63 + alongY * 22}`,
    `${at(half, -4)}*`,
    at(0, 7),
    `${at(-half, 0)}*`,
    pit,
    `${x - side * thickness * 0.46},${y + 20}`,
  ].join(" ");
  const wedge = { start: 1, peak: 0.1 };
  // The last stroke is the seam, which keeps 8 units from the hem at each of its three points,
  // such as -12 against -4 at the outer edge. Change both together.
  const inside = [
    area(`${pit} ${at(-half, 10)} ${at(-half * 0.35, 12)} ${at(-half * 0.55, -30)}`, cloth.shade),
    ink(`${pit} ${at(-half * 0.1, -34)} ${at(half * 0.4, -40)}`, 9, cloth.shade, wedge),
    ink(`${at(half * 0.62, 6)} ${at(half * 0.5, -20)} ${at(half * 0.66, -46)}`, 7, cloth.shade, wedge),
    ink(
      `${at(half, -12)} ${at(0, -1)} ${at(-half, -8)}`,
      1.1,
      cloth.line,
      { start: 1, end: 1 },
      'opacity=".7"',
    ),
  ].join("");
  return shape(outline, { fill: cloth.base, line: cloth.line, inside });
}

/** Draws an arm in a long sleeve, with its hand. */
export function drawArmInLongSleeve(arm: DrawnArm, skin: Skin, jacket: Jacket): string {
  const { elbow, wrist, thickness } = arm;
  const hand = handOfArm(arm, skin);
  // The hand comes first in the result, so that the sleeve covers its wrist end. An arm without a
  // hand still gets its sleeve.
  const flesh = hand ? union([hand.outline], skinLook(skin, hand.shadows)) + hand.details : "";
  // The joints run from wrist to elbow, because "end" rounds the last one: the elbow becomes round
  // and the opening at the wrist stays straight.
  const forearm = limbOutline(
    [
      [...wrist, thickness * 0.98],
      [...interpolate(elbow, wrist, 0.4), thickness * 1.14],
      [...elbow, thickness * 1.06],
    ],
    "end",
  );
  // The hem is last because the stripes run down to the wrist and a cuff has to cover them.
  const inside = [drawElbowFolds(arm, jacket.shade), drawStripes(arm, jacket), drawHem(arm, jacket)].join("");
  const shade = { colour: jacket.shade, x: -8, y: -5 };
  return flesh + union([upperSleeve(arm), forearm], { fill: jacket.base, line: jacket.line, inside, shade });
}

/** Returns the outline of the upper sleeve, from the shoulder around the elbow to the armpit. */
function upperSleeve({ shoulder, elbow, thickness, side }: DrawnArm): CurvePoint[] {
  const [x, y] = shoulder;
  const [alongX, alongY] = direction(shoulder, elbow);
  const [outX, outY] = outward(side, [alongX, alongY]);
  const beside = (share: number, width: number): CurvePoint => {
    const [middleX, middleY] = interpolate(shoulder, elbow, share);
    return { x: middleX + outX * width * thickness, y: middleY + outY * width * thickness };
  };
  // Goes down the outer side, around the elbow and back up to the armpit. At the elbow it is 1.1
  // times the thickness wide, slightly more than the forearm with 1.06, so the joint shows no
  // step.
  return [
    { x: x - side * 25, y: y - 39, corner: true },
    { x: x + side * 1, y: y - 30 },
    { x: x + side * thickness * 0.46, y: y - 8 },
    beside(0.3, 0.64),
    beside(0.7, 0.6),
    beside(1, 0.55),
    { x: elbow[0] + alongX * thickness * 0.46, y: elbow[1] + alongY * thickness * 0.46 },
    beside(1, -0.55),
    beside(0.7, -0.56),
    { x: x - side * thickness * 0.4, y: y + 84, corner: true },
    { x: x - side * thickness * 0.56, y: y + 20 },
  ];
}

/** Draws two folds that start at the inner side of the elbow, where a bent sleeve creases. */
function drawElbowFolds(arm: DrawnArm, colour: string): string {
  const { shoulder, elbow, wrist, thickness, side } = arm;
  const up = direction(elbow, shoulder);
  const down = direction(elbow, wrist);
  // The sum of both directions points into the bend. For a straight arm it is almost zero and
  // gives no usable direction, so the side toward the body is used instead.
  const inner: Vector2 = isBent(arm) ? direction([0, 0], [up[0] + down[0], up[1] + down[1]]) : [-side, 0];
  // The more the arm is bent, the farther from the elbow the folds start.
  const halfAngle = Math.acos(Math.min(1, Math.hypot(up[0] + down[0], up[1] + down[1]) / 2));
  // The inner edges of two sleeve parts, each 0.56 from its axis, meet at 0.56 / sin(halfAngle)
  // from the elbow. A straight arm gives 0.56 and a right angle 0.56 / 0.707 = 0.79. The minimum
  // of 0.4 limits the depth to 1.4 when the arm is folded tightly.
  const depth = 0.56 / Math.max(0.4, Math.sin(halfAngle));
  const at = (along: Vector2, reach: number, inward: number): string =>
    [0, 1].map((i) => elbow[i]! + (along[i]! * reach + inner[i]! * inward) * thickness).join(",");
  const fold = (along: Vector2, reach: number, width: number): string =>
    ink(
      `${at(along, 0, depth)} ${at(along, reach * 0.6, depth * 0.5)} ${at(along, reach, 0)}`,
      width,
      colour,
      {
        start: 1,
        peak: 0.1,
      },
    );
  return fold(up, 0.5, 9) + fold(down, 0.3, 8);
}

/** Draws the end of the sleeve: a cuff in another colour, or a seam. */
function drawHem({ elbow, wrist, thickness }: DrawnArm, { cuffs, line }: Jacket): string {
  const band = (from: number, to: number): CurvePoint[] =>
    limbOutline([
      [...interpolate(wrist, elbow, from), thickness * 1.5],
      [...interpolate(wrist, elbow, to), thickness * 1.5],
    ]);
  // Shares count from the wrist. On a forearm of 100 units the cuff ends 8 units above the wrist,
  // and the seam is a band 1 unit wide. Both are wider than the sleeve, so that they reach its
  // edges.
  return cuffs ? area(band(-0.02, 0.08), cuffs) : area(band(0.07, 0.08), line, 'opacity=".7"');
}

function drawStripes({ shoulder, elbow, wrist, side, thickness }: DrawnArm, { stripes }: Jacket): string {
  if (!stripes) return "";
  return [0.14, 0.38]
    .map((share) => {
      // With a thickness of 40 the stripes run 5.6 and 15.2 units from the middle of the arm, on
      // the side away from the body. At the top they start at the same x and only about 3 units
      // apart.
      const out = side * thickness * share;
      const way = [
        { x: shoulder[0] - side * 18, y: shoulder[1] - 44 + share * 14 },
        { x: shoulder[0] + out * 0.9, y: shoulder[1] - 12 },
        { x: (shoulder[0] + elbow[0]) / 2 + out, y: (shoulder[1] + elbow[1]) / 2 },
        { x: elbow[0] + out, y: elbow[1] },
        { x: wrist[0] + out, y: wrist[1] },
      ];
      return ink(way, 4.5, stripes, { start: 1, end: 1 });
    })
    .join("");
}
