import type { Vector2 } from "../lib/vector2";
import { drawArmInShortSleeve } from "./bareArm";
import type { Arm, Person } from "./Person";
import { drawArmInLongSleeve, drawShortSleeve } from "./sleeves";

/**
 * An arm with all measures that are needed to draw it. `side` is -1 for the near arm, on the left of the picture, and 1
 * for the far arm.
 */
export interface DrawnArm extends Arm {
  readonly side: -1 | 1;
  readonly shoulder: Vector2;
  readonly thickness: number;
}

/** Shoulder position and thickness of the arms in a normal build. */
const normalArms = {
  near: { side: -1, x: -108, y: 298, width: 44 },
  far: { side: 1, x: 98, y: 294, width: 41 },
} as const;

/** Draws an arm with its sleeve and hand. */
export function drawArm(person: Person, which: "near" | "far"): string {
  const { shoulders = 1, arms = 1 } = person.build ?? {};
  const { side, x, y, width } = normalArms[which];
  const pose = which === "near" ? person.nearArm : person.farArm;
  const arm: DrawnArm = { ...pose, side, shoulder: [x * shoulders, y], thickness: width * arms };
  const { jacket, top } = person.outfit;
  return jacket
    ? drawArmInLongSleeve(arm, person.skin, jacket)
    : drawArmInShortSleeve(arm, person.skin, drawShortSleeve(arm, top));
}
