/*
 * Draws a sleeper as a flat SVG picture and puts it on a board in the 3D model. Both exported
 * functions differ only in the arm they pass to `addSleeper`, which may have a phone behind it.
 * The picture is built from back to front, so the order of the pieces decides what covers what.
 * Head and hand come from the shared drawings of people, while cushion, cardigan and sleeve are
 * drawn here in the picture's own coordinates.
 */
import { area, ink, radialGradient, shape, union } from "../../lib/svg";
import { skinLook } from "../../people/bareArm";
import { shinta } from "../../people/cast/shinta";
import { handParts } from "../../people/hands";
import { drawHead } from "../../people/head";
import { limbOutline, parseJoints } from "../../people/limb";
import type { Person } from "../../people/Person";
import { drawing } from "../model/drawing";
import type { Model } from "../model/Model";
import { surface } from "../model/materials";
import { drawSarong } from "./sarong";
import { UNIT } from "./standees";

/** Size of the drawing, and height (y) of the seat's front edge in the drawing, in units of `Person`. */
const WIDTH = 1420;
const HEIGHT = 560;
const SEAT = 420;

const jacket = shinta.outfit.jacket!;
const eyesShut = { ...shinta.face.eyes, height: 7, lid: -0.7, lashes: 5, flick: 1 };
const sleeping: Person = { ...shinta, face: { ...shinta.face, eyes: eyesShut, mouth: "calm" } };

/** Adds the mother, who sleeps on her side on a sofa. The origin of `edge` must be at the front edge of the seat. */
export const addSleepingMother = (edge: Model): void => addSleeper(edge, drawRestingArm());

/** Like `addSleepingMother`, with a phone in her hand. */
export const addSleepingMotherWithPhone = (edge: Model): void =>
  addSleeper(edge, drawPhone() + drawRestingArm());

function addSleeper(edge: Model, arm: string): void {
  const picture = drawing(WIDTH, HEIGHT, drawMother(arm));
  const size = [WIDTH * UNIT, HEIGHT * UNIT] as const;
  // The y axis of the drawing points down, that of the model up. The board therefore starts 560 -
  // 420 = 140 units below the origin, which puts the line y 420 of the drawing exactly on the edge
  // of the seat.
  edge.board([0, (SEAT - HEIGHT) * UNIT, 0], size, surface("#FFFFFF", { picture, crisp: true }));
}

function drawMother(arm: string): string {
  const { behind, front } = drawHead(sleeping);
  // SVG applies these steps from right to left: the point (0, 205) of the head moves to the
  // origin, the head is mirrored and turned, then placed at (330, 318). The top of the head (0, 0)
  // lands near (128, 282), on the cushion.
  const head = (drawing: string) =>
    `<g transform="translate(330 318) rotate(-80) scale(-1 1) translate(0 -205)">${drawing}</g>`;
  // The cardigan must come between the two layers of the head, so that it covers what is behind
  // the neck but not the face.
  return [drawCushion(), head(behind), drawCardigan(), head(front), arm, drawSarong()].join("");
}

const drawCushion = () =>
  shape("40,300 70,250 180,236 300,262 360,330 350,404 250,428 120,426 50,392", {
    fill: "#D9A05A",
    line: "#7A4A2A",
    lineWidth: 2.4,
    inside: area("40,372 140,400 260,396 370,350 380,440 30,440", "#B87F42"),
  });

const drawCardigan = () =>
  shape("296,262 350,214 430,186 530,186 630,230 730,246 740,424* 392,424 330,410 318,340", {
    fill: jacket.base,
    line: jacket.line,
    lineWidth: 2.2,
    inside:
      area("330,420 420,380 560,372 760,384 760,440 330,440", jacket.shade) +
      ink("640,206 660,280 640,350", 16, jacket.shade) +
      ink("700,220 690,290 710,360", 12, jacket.shade),
  });

/** Draws an arm with a closed hand in front of the body. */
function drawArm(joints: string, angle: number): string {
  const way = parseJoints(joints);
  // The last joint is the wrist, where the hand is attached. `joints` must therefore name at least
  // one joint, and the order runs from elbow to wrist.
  const [x, y] = way.at(-1)!;
  const hand = handParts({ pose: "hold", x, y, angle }, shinta.skin);
  const folds = ink("596,352 584,372 560,378", 10, jacket.shade, { start: 1 });
  return [
    union([hand.outline], skinLook(shinta.skin, hand.shadows)),
    hand.details,
    shape(limbOutline(way, "both"), { fill: jacket.base, line: jacket.line, lineWidth: 2.2, inside: folds }),
  ].join("");
}

const drawRestingArm = () => drawArm("560,404,44 394,394,36", 92);

/**
 * The phone has to be painted before the arm, so that the hand lies over it. The glow has the same
 * centre and radius in the gradient and in the circle. Change both together, or the light is cut
 * off before it fades out.
 */
function drawPhone(): string {
  const light = radialGradient(
    [
      { at: 0, colour: "#CFEFFF", opacity: 0.5 },
      { at: 1, colour: "#CFEFFF", opacity: 0 },
    ],
    322,
    372,
    96,
  );
  return `<g transform="translate(336 386) rotate(-12)">
    <rect x="-62" y="-30" width="104" height="56" rx="9" fill="#2B2A3A" stroke="#171624" stroke-width="2.4"/>
    <rect x="-55" y="-24" width="88" height="44" rx="4" fill="#E4F6FF"/></g>
    ${light.definition}<circle cx="322" cy="372" r="96" fill="${light.paint}"/>`;
}
