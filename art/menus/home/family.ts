import { ink } from "../../lib/svg";
import { drawArm } from "../../people/arms";
import { cast } from "../../people/cast";
import { drawRoundNeck } from "../../people/clothes";
import { drawFigure, moveToBody, placeFigure } from "../../people/figure";
import { type Cloth, hairColours, skins } from "../../people/materials";
import type { Arm, Outfit, Person } from "../../people/Person";
import { heldSpoon, moveTo, tea } from "./dishes";

/** Returns an outfit for an evening at home: a T-shirt with a round neck. */
const homeOutfit = (top: Cloth): Outfit => ({ top, lower: top, belt: false, front: drawRoundNeck(top) });

/**
 * Moves a thing into the hand of an arm. The thing must be drawn for a hand with the wrist at 0,0 and the fingers
 * pointing down.
 */
const moveToHand = ({ wrist: [x, y], hand }: Required<Arm>, thing: string): string =>
  `<g transform="translate(${x} ${y}) rotate(${hand.angle}) scale(${hand.size ?? 1})">${thing}</g>`;

/** An arm whose forearm lies on the table, in front of the chest. */
const resting: Arm = { elbow: [142, 456], wrist: [58, 488], hand: { pose: "rest", angle: 84, size: 0.9 } };

const eating: Required<Arm> = {
  elbow: [-150, 452],
  wrist: [-104, 506],
  hand: { pose: "pinch", angle: -72, size: 0.9 },
};

const steven: Person = {
  ...cast.steven,
  face: { ...cast.steven.face, mouth: "soft", tired: false, blush: 0.26, brows: { thickness: 4.8 } },
  outfit: {
    ...homeOutfit({ base: "#5F8F9C", shade: "#43697A", line: "#24404C" }),
    held: moveToHand(eating, heldSpoon),
  },
  headTilt: 4,
  nearArm: eating,
  farArm: resting,
};

const alvin: Person = {
  ...cast.alvin,
  face: { ...cast.alvin.face, mouth: "grin", blush: 0.3, brows: { thickness: 4, lower: -4 } },
  outfit: {
    ...homeOutfit({ base: "#E0A94E", shade: "#B77F35", line: "#6B451C" }),
    held: moveTo(-32, 420, tea, 1.25),
  },
  headTilt: -5,
  nearArm: { elbow: [-146, 438], wrist: [-64, 400], hand: { pose: "hold", angle: -118, size: 0.9 } },
  farArm: { elbow: [138, 426], wrist: [80, 466], hand: { pose: "rest", angle: 70, size: 0.9 } },
};

/** Icel, the youngest child, who is telling a story and raises a finger. */
const icel: Person = {
  ...cast.alvin,
  size: 0.76,
  shortNeck: 15,
  mirrored: true,
  headTilt: -4,
  face: {
    jaw: 2,
    chin: -10,
    cheeks: 5,
    eyes: { iris: "#70492F", height: 31, lashes: 4.6, flick: 2 },
    brows: { thickness: 3.4, lower: -5 },
    mouth: "grin",
    blush: 0.38,
  },
  hair: {
    ...cast.alvin.hair,
    colour: hairColours.ink,
    back: `
      -50,60 -92,74 -124,96 -142,138 -136,190* -118,168 -108,196* -96,150 -84,128 -40,150 40,150 78,124
      96,146 108,192* 118,164 136,186* 140,134 122,94 92,72 50,60`,
    ornament:
      ink("-96,84 -88,100 -92,116", 9, "#E2603F", { start: 0.9, end: 0.9 }) +
      ink("90,82 86,98 90,112", 8, "#E2603F", { start: 0.9, end: 0.9 }),
  },
  skin: skins.light,
  build: { shoulders: 0.78, waist: 0.84, hips: 0.86, arms: 0.82 },
  outfit: homeOutfit({ base: "#E79A9A", shade: "#BE6D74", line: "#7A3B45" }),
  nearArm: { elbow: [-150, 428], wrist: [-168, 326], hand: { pose: "point", angle: 172, thumbLeft: true } },
  farArm: { elbow: [122, 446], wrist: [74, 488], hand: { pose: "pinch", angle: 52, thumbLeft: true } },
};

const mother: Person = {
  ...cast.shinta,
  face: {
    ...cast.shinta.face,
    eyes: { ...cast.shinta.face.eyes, closed: true },
    brows: { thickness: 3.2, lower: -2 },
    mouth: "soft",
    blush: 0.3,
    tired: false,
  },
  outfit: { ...cast.shinta.outfit, over: "" },
  headTilt: 5,
  // One hand rests on the other.
  nearArm: { elbow: [-142, 448], wrist: [-34, 482], hand: { pose: "rest", angle: -84, thumbLeft: true } },
  farArm: { elbow: [140, 446], wrist: [36, 484], hand: { pose: "rest", angle: 84 } },
};

/** People behind the table from left to right. `x` is the centre of the neck, `y` the top of the head. */
const seats: readonly [person: Person, x: number, y: number][] = [
  [steven, 252, 128],
  [alvin, 514, 192],
  [icel, 756, 232],
  [mother, 1010, 136],
];

const grownUp = 0.83;

const drawAtTable = (draw: (person: Person) => string): string =>
  seats
    .map(([person, x, y]) => placeFigure(draw(person), person, x, y, grownUp * (person.size ?? 1)))
    .join("");

export const drawFamily = (): string => drawAtTable(drawFigure);

/** Draws the arms that rest on the table a second time, because the table covers the figures behind it. */
export const drawArmsOnTable = (): string =>
  drawAtTable((person) => {
    const onTable = (["far", "near"] as const).filter((which) => {
      const { elbow, wrist } = person[`${which}Arm`];
      return wrist[1] > elbow[1];
    });
    const held = onTable.includes("near") ? (person.outfit.held ?? "") : "";
    return moveToBody(person, held + onTable.map((which) => drawArm(person, which)).join(""));
  });
