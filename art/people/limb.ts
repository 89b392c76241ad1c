import { type CurvePoint, sampleCurve } from "../lib/curves";
import { normalize, type Vector2 } from "../lib/vector2";

/** Position of a joint, and the width of the arm, finger or strap at this point. */
export type Joint = readonly [x: number, y: number, width: number];

/** Parses joints from their short form: "x,y,width x,y,width …". */
export function parseJoints(list: string): Joint[] {
  return list.split(" ").map((joint) => {
    const [x, y, width] = joint.split(",").map(Number);
    if (width === undefined || Number.isNaN(width)) throw new Error(`not a joint: "${joint}"`);
    return [x!, y!, width];
  });
}

/** Returns the outline of a curved limb along its joints. `round` names the ends that are round instead of straight. */
export function limbOutline(joints: readonly Joint[], round: "none" | "end" | "both" = "none"): CurvePoint[] {
  const perPart = 6;
  const samples = sampleCurve(
    joints.map(([x, y]) => ({ x, y })),
    perPart,
  );
  const last = samples.length - 1;
  const left: CurvePoint[] = [];
  const right: CurvePoint[] = [];
  samples.forEach(({ x, y }, i) => {
    if (i % 2 === 1 && i !== last) return;
    const before = samples[Math.max(0, i - 1)]!;
    const after = samples[Math.min(last, i + 1)]!;
    const [alongX, alongY] = normalize(after.x - before.x, after.y - before.y);
    const half = widthAt(joints, i / perPart) / 2;
    const across = { x: -alongY * half, y: alongX * half };
    const corner = (i === 0 && round !== "both") || (i === last && round === "none");
    left.push({ x: x + across.x, y: y + across.y, corner });
    right.push({ x: x - across.x, y: y - across.y, corner });
  });
  const end = round === "none" ? [] : [roundTip(joints)];
  const start = round === "both" ? [roundTip([...joints].reverse())] : [];
  return [...left, ...end, ...right.reverse(), ...start];
}

/** Returns the outline of a circle, which covers the gap at a bent joint. */
export const circleOutline = ([x, y]: Vector2, radius: number): CurvePoint[] =>
  Array.from({ length: 8 }, (_, i) => ({
    x: x + radius * Math.cos((i * Math.PI) / 4),
    y: y + radius * Math.sin((i * Math.PI) / 4),
  }));

function widthAt(joints: readonly Joint[], position: number): number {
  const index = Math.min(joints.length - 2, Math.floor(position));
  const share = position - index;
  const eased = share * share * (3 - 2 * share);
  return joints[index]![2] + (joints[index + 1]![2] - joints[index]![2]) * eased;
}

function roundTip(joints: readonly Joint[]): CurvePoint {
  const [beforeX, beforeY] = joints.at(-2)!;
  const [x, y, width] = joints.at(-1)!;
  const [alongX, alongY] = normalize(x - beforeX, y - beforeY);
  return { x: x + alongX * width * 0.45, y: y + alongY * width * 0.45 };
}
