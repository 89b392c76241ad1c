import type { CurvePoint } from "../lib/curves";
import { area, ink, shape, union } from "../lib/svg";
import { type HandParts, handParts } from "./hands";
import { type Joint, limb } from "./limb";
import type { Cloth, Skin } from "./materials";
import type { Arm, Jacket, Person } from "./Person";
import { away, between, direction, type Spot, towards } from "./spots";

/** An arm ready to be drawn: the near one hangs on the left of the picture (-1), the far one on the right (1). */
interface DrawnArm extends Arm {
  readonly side: -1 | 1;
  readonly shoulder: Spot;
  readonly thickness: number;
}

/** Shoulder and thickness of an arm of the usual build. */
const usual = {
  near: { side: -1, x: -108, y: 298, width: 44 },
  far: { side: 1, x: 98, y: 294, width: 41 },
} as const;

/** An arm with its sleeve and hand. */
export function drawArm(person: Person, which: "near" | "far"): string {
  const { shoulders = 1, arms = 1 } = person.build ?? {};
  const { side, x, y, width } = usual[which];
  const pose = which === "near" ? person.nearArm : person.farArm;
  const arm: DrawnArm = { ...pose, side, shoulder: [x * shoulders, y], thickness: width * arms };
  const { jacket, top } = person.outfit;
  return jacket
    ? drawLongSleeve(arm, person.skin, jacket)
    : drawBareArm(arm, person.skin) + drawShortSleeve(arm, top);
}

/** Upper arm and forearm as two tubes that meet round at the elbow. */
function drawBareArm(arm: DrawnArm, skin: Skin): string {
  const { shoulder, elbow, wrist, thickness } = arm;
  const joint = ([x, y]: Spot, width: number): Joint => [x, y, width * thickness];
  const upper = [
    joint(towards(shoulder, elbow, 0.1), 0.86),
    joint(towards(shoulder, elbow, 0.5), 0.92),
    joint(elbow, 0.86),
  ];
  const lower = [joint(elbow, 0.86), joint(towards(elbow, wrist, 0.35), 0.88), joint(wrist, 0.68)];
  const hand = handOf(arm, skin);
  const inside = shadeAlong(arm, skin.shade, 0.3) + (hand?.shadows ?? "");
  // A nearly straight arm is one tube: two would pinch at the elbow.
  const pieces = isBent(arm)
    ? [limb(upper, "end"), limb(lower, "both")]
    : [limb([...upper, ...lower.slice(1)])];
  const look = { fill: skin.base, line: skin.line, lineWidth: 1.7, inside };
  return union([...pieces, ...(hand?.flesh ?? [])], look) + (hand?.details ?? "");
}

function isBent({ shoulder, elbow, wrist }: DrawnArm): boolean {
  const upper = direction(shoulder, elbow);
  const lower = direction(elbow, wrist);
  return upper[0] * lower[0] + upper[1] * lower[1] < 0.85;
}

function handOf({ wrist, hand }: DrawnArm, skin: Skin): HandParts | undefined {
  return hand && handParts({ ...hand, x: wrist[0], y: wrist[1] }, skin);
}

/** The side that the light does not reach: toward the body on an upper arm, below a forearm. */
function shadeAlong(
  { shoulder, elbow, wrist, thickness, side }: DrawnArm,
  colour: string,
  share: number,
): string {
  const inward: Spot = [-side * thickness * 0.5, 0];
  const below: Spot = wrist[1] < elbow[1] + 40 ? [0, thickness * 0.44] : inward;
  const stroke = (from: Spot, to: Spot, offset: Spot, swell: object) =>
    ink(
      [
        { x: from[0] + offset[0], y: from[1] + offset[1] },
        { x: to[0] + offset[0], y: to[1] + offset[1] },
      ],
      thickness * share * 2,
      colour,
      swell,
    );
  return (
    stroke(towards(shoulder, elbow, 0.3), elbow, inward, { start: 0, end: 0.8, peak: 0.6 }) +
    stroke(elbow, wrist, below, { start: 0.5, end: 0.6 })
  );
}

function drawShortSleeve({ shoulder, elbow, thickness, side }: DrawnArm, cloth: Cloth): string {
  const [x, y] = shoulder;
  const [hemX, hemY] = towards(shoulder, elbow, 0.6);
  const [alongX, alongY] = direction(shoulder, elbow);
  const [outX, outY] = away(side, [alongX, alongY]);
  const at = (acrossArm: number, alongArm: number): string =>
    `${hemX + outX * acrossArm + alongX * alongArm},${hemY + outY * acrossArm + alongY * alongArm}`;
  const half = thickness * 0.68;
  const pit = `${x - side * thickness * 0.42},${y + 78}`;
  const outline = [
    `${x - side * 25},${y - 38}*`,
    `${x - side * 2},${y - 30}`,
    `${x + side * thickness * 0.42},${y - 10}`,
    `${x + side * thickness * 0.62},${y + 22}`,
    `${at(half, -4)}*`,
    at(0, 7),
    `${at(-half, 0)}*`,
    pit,
    `${x - side * thickness * 0.46},${y + 20}`,
  ].join(" ");
  const wedge = { start: 1, peak: 0.1 };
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

function drawLongSleeve(arm: DrawnArm, skin: Skin, jacket: Jacket): string {
  const { elbow, wrist, thickness } = arm;
  const hand = handOf(arm, skin);
  const flesh = hand
    ? union(hand.flesh, { fill: skin.base, line: skin.line, lineWidth: 1.7, inside: hand.shadows }) +
      hand.details
    : "";
  const half = towards(elbow, wrist, 0.4);
  const forearm = limb(
    [
      [...elbow, thickness * 1.16],
      [...half, thickness * 1.16],
      [...wrist, thickness * 0.98],
    ],
    "both",
  );
  const inside = [
    shadeAlong(arm, jacket.shade, 0.28),
    drawElbowFolds(arm, jacket.shade),
    drawStripes(arm, jacket),
    jacket.cuffs ? drawCuff(arm, jacket.cuffs) : "",
  ].join("");
  return flesh + union([upperSleeve(arm), forearm], { fill: jacket.base, line: jacket.line, inside });
}

/** From the seam over the shoulder, down the outside, round the elbow and up to the armpit. */
function upperSleeve({ shoulder, elbow, thickness, side }: DrawnArm): CurvePoint[] {
  const [x, y] = shoulder;
  const [alongX, alongY] = direction(shoulder, elbow);
  const [outX, outY] = away(side, [alongX, alongY]);
  const beside = (share: number, width: number): CurvePoint => {
    const [middleX, middleY] = towards(shoulder, elbow, share);
    return { x: middleX + outX * width * thickness, y: middleY + outY * width * thickness };
  };
  return [
    { x: x - side * 25, y: y - 39, corner: true },
    { x: x + side * 1, y: y - 30 },
    { x: x + side * thickness * 0.46, y: y - 8 },
    beside(0.3, 0.64),
    beside(0.7, 0.6),
    beside(1, 0.58),
    { x: elbow[0] + alongX * thickness * 0.5, y: elbow[1] + alongY * thickness * 0.5 },
    beside(1, -0.56),
    beside(0.7, -0.56),
    { x: x - side * thickness * 0.46, y: y + 80, corner: true },
    { x: x - side * thickness * 0.5, y: y + 20 },
  ];
}

/** Cloth that gathers in the bend of the elbow and fans out from it. */
function drawElbowFolds(arm: DrawnArm, colour: string): string {
  const { shoulder, elbow, wrist, thickness, side } = arm;
  const up = direction(elbow, shoulder);
  const down = direction(elbow, wrist);
  const inner: Spot = isBent(arm) ? direction([0, 0], [up[0] + down[0], up[1] + down[1]]) : [-side, 0];
  const bend: Spot = [elbow[0] + inner[0] * thickness * 0.62, elbow[1] + inner[1] * thickness * 0.62];
  const fans: [Spot, number, number][] = [
    [up, 0.9, 8],
    [[-inner[0], -inner[1]], 0.15, 6],
    [down, 0.75, 8],
  ];
  return fans
    .map(([way, reach, width]) => {
      const end: Spot = [
        elbow[0] + way[0] * thickness * reach - inner[0] * thickness * 0.16,
        elbow[1] + way[1] * thickness * reach - inner[1] * thickness * 0.16,
      ];
      const middle = between(bend, end);
      const points = [bend, [middle[0] + down[0] * 3, middle[1] + down[1] * 3] as Spot, end];
      return ink(
        points.map(([x, y]) => ({ x, y })),
        width,
        colour,
        { start: 0.8, peak: 0.15 },
      );
    })
    .join("");
}

function drawCuff({ elbow, wrist, thickness }: DrawnArm, colour: string): string {
  const start = towards(wrist, elbow, 0.02);
  const end = towards(wrist, elbow, 0.1);
  return area(
    limb([
      [...start, thickness * 1.5],
      [...end, thickness * 1.5],
    ]),
    colour,
  );
}

function drawStripes({ shoulder, elbow, wrist, side, thickness }: DrawnArm, { stripes }: Jacket): string {
  if (!stripes) return "";
  return [0.14, 0.38]
    .map((share) => {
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
