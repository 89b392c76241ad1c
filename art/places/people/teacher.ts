/*
 * Describes one adult as data and hands it to the same `drawFigure` that draws the characters of
 * the story. The greeting lies in the joints of the arms: y grows downward, so the near wrist at
 * 276 is above its elbow at 396, while the far wrist at 626 hangs below its elbow at 480.
 */
import { cast } from "../../people/cast";
import { drawButtonEdge, drawCollar } from "../../people/clothes";
import { drawFigure } from "../../people/figure";
import { skins } from "../../people/materials";
import type { Person } from "../../people/Person";
import { drawGlasses } from "../../people/things";

/**
 * The shirt, its button edge and its collar share these colours and have to change together.
 */
const batikShirt = { base: "#B9654A", shade: "#8E4737", line: "#552620" };

/** Pak Gilbert, the class teacher, 31 years old. */
const gilbert: Person = {
  skin: skins.tan,
  build: { shoulders: 1.08, waist: 1.1, hips: 1.06, arms: 1.06 },
  face: {
    jaw: 7,
    chin: 5,
    eyes: { iris: "#4E3626", height: 21 },
    brows: { thickness: 5.6, lower: -4 },
    mouth: "grin",
    glasses: drawGlasses(126),
  },
  hair: cast.samuel.hair,
  outfit: {
    top: batikShirt,
    lower: { base: "#4A4658", shade: "#363244", line: "#221F2E" },
    front: drawButtonEdge(batikShirt) + drawCollar(batikShirt),
  },
  nearArm: { elbow: [-166, 396], wrist: [-142, 276], hand: { pose: "flat", angle: 172 } },
  farArm: { elbow: [134, 480], wrist: [126, 626], hand: { pose: "rest", angle: 4, thumbLeft: true } },
};

/** Draws the teacher, who greets his class with a raised hand. */
export const drawTeacherGreeting = (): string => drawFigure(gilbert);
