/*
 * Builds the table as layers: wood, cloth, lamplight and finally the dishes, which therefore
 * aren't tinted by the light. Positions are pixels of the whole picture. Plates and bowls take
 * their position directly, since their flatness depends on y, while the other things are drawn
 * around 0,0 and need moveTo.
 */
import { ink, linearGradient, radialGradient } from "../../lib/svg";
import { kawung } from "../paper";
import { drawBowl, drawPlate, fork, moveTo, spoon, teaOnTable } from "./dishes";
import { drawSteam, fish, greens, meal, rice } from "./food";

/**
 * The y of the table's far edge. The dinner scene clips the shadows of the arms to an area that
 * starts at 514, so move both together.
 */
const farEdge = 512;

function drawWood(): string {
  const wood = linearGradient(
    [
      { at: 0, colour: "#D99A5C" },
      { at: 1, colour: "#9A5A34" },
    ],
    0,
    farEdge,
    0,
    720,
  );
  // Each number is a distance from the middle at the near end. At the far edge it shrinks to 0.62,
  // which makes the gaps between the boards converge: -400 runs from x 392 at the back to 240 at
  // the front.
  const boards = [-1180, -760, -400, -100, 180, 480, 840, 1260].map((x) =>
    ink(`${640 + x * 0.62},${farEdge} ${640 + x},730`, 2, "#7A4426", { start: 0.6, end: 1 }, 'opacity=".5"'),
  );
  return [
    wood.definition,
    `<rect x="-10" y="${farEdge}" width="1300" height="220" fill="${wood.paint}"/>`,
    ...boards,
    `<path d="M0 ${farEdge}H1280" stroke="#5E3826" stroke-width="2.4"/>`,
    `<path d="M0 ${farEdge + 4}H1280" stroke="#FFD9A0" stroke-width="3" opacity=".7"/>`,
  ].join("");
}

/** Draws a strip of batik cloth along the whole table. */
function drawTableRunner(): string {
  // The pattern is made undistorted and then squeezed with the cloth to 0.42 of its height, as if
  // seen at an angle. The 192 units become about 81 pixels, from y 562 to 643.
  const petals = kawung(64, "#F2D2A0", 0.5);
  const place = 'x="-400" y="0" width="2080" height="192"';
  return `${petals.definition}<g transform="translate(0 562) scale(1 .42)">
    <rect ${place} fill="#8A3F3A"/><rect ${place} fill="${petals.paint}"/>
    <path d="M-400 6H1680M-400 186H1680" stroke="#F2D2A0" stroke-width="6"/></g>`;
}

/** Draws the light of the lamp on the wood and the shadow at both ends of the table. */
function drawLamplight(): string {
  // The gradient is a circle of radius 1, which the scale below stretches to an ellipse of 780 by
  // 330 pixels.
  const pool = radialGradient(
    [
      { at: 0, colour: "#FFE2A0", opacity: 0.5 },
      { at: 0.5, colour: "#FFC070", opacity: 0.16 },
      { at: 1, colour: "#3A1830", opacity: 0.5 },
    ],
    0,
    0,
    1,
  );
  // The centre lies 88 pixels below the far edge. Starting the rectangle at -88 / 330 brings its
  // top back to exactly that edge, so no light falls on the wall.
  return `${pool.definition}<g transform="translate(640 ${farEdge + 88}) scale(780 330)">
    <rect x="-1" y="${-88 / 330}" width="2" height="1" fill="${pool.paint}"/></g>`;
}

/** Draws the table with the dinner. The plate in front is empty: it is for the player. */
export function drawTable(): string {
  // Dishes later in the list cover earlier ones, so the steam has to follow the rice bowl, and
  // each fish its plate.
  return [
    drawWood(),
    drawTableRunner(),
    drawLamplight(),
    ...[258, 514, 756, 1006].map((x) => drawPlate(x, 564, 62) + moveTo(x, 560, meal)),
    moveTo(372, 576, teaOnTable, 0.84),
    moveTo(882, 566, teaOnTable, 0.84),
    drawBowl(628, 586, 66, "#D9A878", rice),
    moveTo(628, 546, drawSteam()),
    drawPlate(912, 634, 104),
    moveTo(890, 618, fish, 0.86),
    moveTo(930, 636, fish, 0.9),
    drawBowl(358, 616, 62, "#6FA8B8", greens),
    drawPlate(640, 694, 156),
    moveTo(446, 678, fork),
    moveTo(836, 690, spoon),
    moveTo(250, 706, teaOnTable, 1.2),
  ].join("");
}
