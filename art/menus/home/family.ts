import { ink } from "../../lib/svg";
import { drawArm } from "../../people/arms";
import { cast } from "../../people/cast";
import { roundNeck } from "../../people/clothes";
import { drawFigure, onBody, placeFigure } from "../../people/figure";
import { type Cloth, hairColours, skins } from "../../people/materials";
import type { Arm, Outfit, Person } from "../../people/Person";

/** What one wears at home in the evening. */
const shirt = (top: Cloth): Outfit => ({ top, lower: top, belt: false, front: roundNeck(top) });

/** Forearms on the table. */
const near = {
  elbow: [-138, 478],
  wrist: [-116, 502],
  hand: { pose: "flat", angle: -58, thumbLeft: true, size: 0.86 },
} as const satisfies Arm;
const far = {
  elbow: [126, 474],
  wrist: [108, 500],
  hand: { pose: "flat", angle: 58, size: 0.86 },
} as const satisfies Arm;

const steven: Person = {
  ...cast.steven,
  face: { ...cast.steven.face, mouth: "soft", tired: false, blush: 0.26, brows: { thickness: 4.8 } },
  outfit: shirt({ base: "#5F8F9C", shade: "#43697A", line: "#24404C" }),
  headTilt: 4,
  nearArm: near,
  farArm: far,
};

const alvin: Person = {
  ...cast.alvin,
  face: { ...cast.alvin.face, mouth: "grin", blush: 0.3, brows: { thickness: 4, lower: -4 } },
  outfit: shirt({ base: "#E0A94E", shade: "#B77F35", line: "#6B451C" }),
  headTilt: -5,
  nearArm: near,
  farArm: far,
};

/** The youngest. She has just told something, and needs a finger for it. */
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
  outfit: shirt({ base: "#E79A9A", shade: "#BE6D74", line: "#7A3B45" }),
  nearArm: { elbow: [-124, 470], wrist: [-136, 352], hand: { pose: "point", angle: 186, thumbLeft: true } },
  farArm: far,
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
  farArm: far,
};

/** Everybody behind the table, from the left: the neck's middle, the crown, and the scale of a grown-up. */
const seats: readonly [person: Person, x: number, y: number][] = [
  [steven, 262, 128],
  [alvin, 500, 192],
  [icel, 752, 232],
  [mother, 1004, 136],
];

const grownUp = 0.83;

const seated = (draw: (person: Person) => string): string =>
  seats
    .map(([person, x, y]) => placeFigure(draw(person), person, x, y, grownUp * (person.size ?? 1)))
    .join("");

export const drawFamily = (): string => seated(drawFigure);

/** Once more the arms that rest on the table, to be laid over it. */
export const drawArms = (): string =>
  seated((person) => {
    const resting = (["far", "near"] as const).filter((which) => {
      const { elbow, wrist } = person[`${which}Arm`];
      return wrist[1] > elbow[1];
    });
    return onBody(person, resting.map((which) => drawArm(person, which)).join(""));
  });
