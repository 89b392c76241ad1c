import { linearGradient, type UnionLook, union, uniqueId } from "../lib/svg";
import { direction, interpolate, type Vector2 } from "../lib/vector2";
import type { DrawnArm } from "./arms";
import { type HandParts, handParts } from "./hands";
import { circleOutline, type Joint, limbOutline } from "./limb";
import type { Skin } from "./materials";

/**
 * Returns the colours for drawing skin. The shadow is at the right and lower edge, because the light comes from the
 * upper left.
 */
export const skinLook = (skin: Skin, inside = ""): UnionLook => ({
  fill: skin.base,
  line: skin.line,
  lineWidth: 1.7,
  shade: { colour: skin.shade, x: -5, y: -4 },
  inside,
});

export function handOfArm({ wrist, hand, thickness }: DrawnArm, skin: Skin): HandParts | undefined {
  return hand && handParts({ size: thickness / 42, ...hand, x: wrist[0], y: wrist[1] }, skin);
}

export function isBent({ shoulder, elbow, wrist }: DrawnArm): boolean {
  const upper = direction(shoulder, elbow);
  const lower = direction(elbow, wrist);
  return upper[0] * lower[0] + upper[1] * lower[1] < 0.85;
}

/**
 * Draws an arm in a short sleeve, with its hand. The sleeve covers the arm, except for a raised forearm, which covers
 * the sleeve.
 */
export function drawArmInShortSleeve(arm: DrawnArm, skin: Skin, sleeve: string): string {
  const { shoulder, elbow, wrist, thickness } = arm;
  const joint = ([x, y]: Vector2, width: number): Joint => [x, y, width * thickness];
  const upper = [
    joint(interpolate(shoulder, elbow, 0.1), 0.86),
    joint(interpolate(shoulder, elbow, 0.5), 0.92),
    joint(elbow, 0.8),
  ];
  const lower = [joint(elbow, 0.8), joint(interpolate(elbow, wrist, 0.35), 0.9), joint(wrist, 0.68)];
  const hand = handOfArm(arm, skin);
  // A nearly straight arm is a single shape, because two shapes would look pinched at the elbow.
  const pieces = isBent(arm)
    ? [limbOutline(upper), limbOutline(lower, "end"), circleOutline(elbow, thickness * 0.4)]
    : [limbOutline([...upper, ...lower.slice(1)])];
  const look = skinLook(skin, hand?.shadows);
  const whole = union(hand ? [...pieces, hand.outline] : pieces, look) + (hand?.details ?? "");
  if (!hand || wrist[1] > elbow[1] - thickness * 2.4) return whole + sleeve;
  const raised =
    union([limbOutline(lower, "end"), circleOutline(elbow, thickness * 0.4), hand.outline], look) +
    hand.details;
  return whole + sleeve + clipAbove(elbow[1] - thickness * 0.55, raised);
}

/** Shows only the part of a drawing above `y`, with a soft lower edge. */
function clipAbove(y: number, drawing: string): string {
  const mask = uniqueId();
  const run = linearGradient(
    [
      { at: 0, colour: "#FFFFFF" },
      { at: 1, colour: "#000000" },
    ],
    0,
    y - 40,
    0,
    y,
  );
  return `${run.definition}<mask id="${mask}"><rect x="-400" y="-200" width="800" height="900" fill="${run.paint}"/></mask>
    <g mask="url(#${mask})">${drawing}</g>`;
}
