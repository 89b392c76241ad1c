import { ink } from "../../lib/svg";
import type { Vector2 } from "../../lib/vector2";
import { type Arm, drawBentArm } from "./arms";
import type { Pupil } from "./Pupil";

/** Pose of both arms. `front` is the SVG of everything in front of the chest: forearms and held things. */
interface Pose {
  readonly arms: readonly Arm[];
  readonly front: string;
}

const LEFT = -106;
const RIGHT = 100;

/**
 * Creates a pose in which the left arm in the picture rests on the table. The right arm has the given joints and may
 * hold a `thing`.
 */
const withRestingArm =
  (elbow: Vector2, wrist: Vector2, handTurn = 0, thing = "") =>
  (pupil: Pupil): Pose => {
    const resting = drawBentArm(pupil, LEFT, [-144, 410], [-34, 422]);
    const other = drawBentArm(pupil, RIGHT, elbow, wrist, handTurn);
    return { arms: [resting, other], front: resting.lower + thing + other.lower };
  };

const spoon = ink("44,338 30,376 14,416", 8, "#7F8794", { start: 0.7, end: 0.7 });
const pen = ink("52,372 44,398 34,426", 6, "#3F6E96", { start: 1, end: 0.3 });
const glass = `<path d="M8 350h44l-5 90h-34z" fill="#D98A46" stroke="#8A4E2E" stroke-width="3"/>
  <path d="M28 360L46 298" stroke="#D8433A" stroke-width="6"/>`;

export const poses = {
  folded: (pupil: Pupil): Pose => {
    const left = drawBentArm(pupil, LEFT, [-144, 410], [2, 420]);
    const right = drawBentArm(pupil, RIGHT, [140, 410], [-16, 428]);
    return { arms: [left, right], front: left.lower + right.lower };
  },
  eating: withRestingArm([138, 412], [76, 356], 10, spoon),
  cheek: withRestingArm([122, 418], [88, 246], 4),
  glass: withRestingArm([140, 412], [80, 402], 8, glass),
  writing: withRestingArm([140, 410], [84, 416], 4, pen),
  talking: withRestingArm([140, 404], [140, 316], 12),
} satisfies Record<string, (pupil: Pupil) => Pose>;

export type HandsName = keyof typeof poses;
