/*
 * Draws two people on a sofa as one SVG picture and puts it on a board in the 3D model. Each
 * person consists of an upper body cut off at the hips and a separately drawn lap, since the
 * shared figures stand. `drawMotherAndSteven` then stacks bodies, plate and arms from back to
 * front. A person's pieces go through the same placing function, which keeps them aligned when the
 * person is moved.
 */
import { area, shape, uniqueId } from "../../lib/svg";
import { drawPlate, moveTo } from "../../menus/home/dishes";
import { meal } from "../../menus/home/food";
import { drawArm } from "../../people/arms";
import { cast } from "../../people/cast";
import { drawRoundNeck } from "../../people/clothes";
import { drawFigure, moveToBody, placeFigure } from "../../people/figure";
import type { Cloth } from "../../people/materials";
import type { Person } from "../../people/Person";
import { drawing } from "../model/drawing";
import type { Model } from "../model/Model";
import { surface } from "../model/materials";
import { UNIT } from "./standees";

const shirt = { base: "#5F8F9C", shade: "#43697A", line: "#24404C" };
const trousers = { base: "#6C7189", shade: "#50546C", line: "#34374C" };

const steven: Person = {
  ...cast.steven,
  headTilt: 6,
  outfit: { top: shirt, lower: trousers, belt: false, front: drawRoundNeck(shirt) },
  nearArm: { elbow: [-140, 452], wrist: [-104, 588], hand: { pose: "hold", angle: -66 } },
  farArm: { elbow: [126, 452], wrist: [70, 560] },
};

const mother: Person = {
  ...cast.shinta,
  headTilt: 24,
  lean: 11,
  face: {
    ...cast.shinta.face,
    eyes: { ...cast.shinta.face.eyes, height: 7, lid: -0.7, lashes: 5, flick: 1 },
    mouth: "calm",
  },
  outfit: { ...cast.shinta.outfit, over: "" },
  nearArm: { elbow: [-130, 460], wrist: [-40, 560], hand: { pose: "rest", angle: -50, thumbLeft: true } },
  farArm: { elbow: [118, 430], wrist: [130, 330], hand: { pose: "hold", angle: 170 } },
};

/** Draws the upper body of a person, down to the hips. `drawFigure` would add standing legs. */
function drawUpperBody(person: Person): string {
  const hips = uniqueId();
  // The clip ends at y 612, and the laps begin at about 600. This small overlap hides the cut at
  // the hips.
  return `<clipPath id="${hips}"><rect x="-300" y="-100" width="600" height="712"/></clipPath>
    <g clip-path="url(#${hips})">${drawFigure(person)}</g>`;
}

/**
 * Draws the legs of a sitting person, seen from the front and slightly from above. The feet are missing, because a low
 * table hides them.
 */
const drawLap = ({ base, shade, line }: Cloth, outline: string, shadow: string): string =>
  shape(outline, { fill: base, line, lineWidth: 2, inside: area(shadow, shade) });

const thigh = drawLap(
  trousers,
  "-4,606 40,594 84,594 112,640 134,712 138,770 122,820 104,1000 96,1150* 40,1150* 36,1000 34,830 20,780 2,700",
  "0,806 84,826 150,776 150,1200 0,1200",
);
/**
 * Only one leg is described, and the other is its mirror image. The outline starts at x -4, so the
 * two legs overlap slightly in the middle instead of leaving a gap.
 */
const stevensLap = `<g transform="scale(-1 1)">${thigh}</g>${thigh}`;

const mothersLap = drawLap(
  cast.shinta.outfit.lower,
  "-78,606 -40,598 0,602 40,598 78,606 112,680 134,760 122,840 118,1060* -118,1060* -122,840 -134,760 -112,680",
  "-150,796 -70,828 0,806 70,828 150,796 150,1100 -150,1100",
);

function drawMotherAndSteven(): string {
  const ofSteven = (drawing: string) => placeFigure(drawing, steven, 300, 60, 1);
  const ofMother = (drawing: string) => placeFigure(drawing, mother, 590, 150, 0.95);
  // The arm is prepared separately because it has to lie on top of the lap, which is painted after
  // the upper body.
  const restingArm = moveToBody(mother, drawArm(mother, "near"));
  // The order matters: Steven's near arm follows the plate, so that his hand is in front of it,
  // and his mother follows him, because she leans over his shoulder. Her arm is turned by `lean`
  // around (0, 620), near the hips, to match her tilted body, while her lap gets no such turn.
  return [
    ofSteven(drawUpperBody(steven) + stevensLap),
    drawPlate(296, 688, 66),
    moveTo(296, 686, meal, 1.15),
    ofSteven(moveToBody(steven, drawArm(steven, "near"))),
    ofMother(drawUpperBody(mother)),
    ofMother(`<g transform="translate(10 -36)">${mothersLap}</g>`),
    ofMother(`<g transform="rotate(${mother.lean} 0 620)">${restingArm}</g>`),
  ].join("");
}

/**
 * Used for both the picture and the board, which keeps the proportions of the drawing.
 */
const [WIDTH, HEIGHT] = [860, 1230];

/** Adds Steven, who eats on the sofa, and his mother, who has fallen asleep on his shoulder. */
export function addMotherAndSteven(edge: Model): void {
  const picture = drawing(WIDTH, HEIGHT, drawMotherAndSteven());
  edge.board(
    [0, -0.55, -0.02],
    [WIDTH * UNIT, HEIGHT * UNIT],
    surface("#FFFFFF", { picture, crisp: true, lightShare: 1.2 }),
  );
}
