import { drawing } from "../model/drawing";
import type { Model } from "../model/Model";
import { surface } from "../model/materials";
import type { Point } from "../trace/scene";
import { drawSittingFromBehind, drawSittingFromFront } from "./drawPupil";
import { clothInks } from "./inks";
import { addSittingLegs, type Lower } from "./legs";
import { isGirl, type Pupil } from "./Pupil";
import { drawStanding, SOLES } from "./standing";

/** Metres to a unit of the drawings. */
export const UNIT = 0.0012;
const HALF_WIDTH = 185;
/** Room above the crown for hair. */
const ABOVE = 75;
const TABLE = { units: 442, metres: 0.74 };
const SEAT = { units: 714, metres: 0.43 };
/** A flat drawing catches less light in a room than the round bodies it stands for, and more than they under the sun. */
const INDOORS = 1.1;
const OUTDOORS = 0.7;
/** Paving in the shadow, and where it ends. */
const [shadow, softShadow] = ["#6E6268", "#A08E84"];

/** Sets up a drawing whose lowest visible line, `units` below the crown, stands at the group's origin. */
function addUprightDrawing(
  foot: Model,
  content: string,
  units: number,
  { scale = 0.8, size = 1, catches = INDOORS } = {},
): void {
  const height = units + ABOVE;
  const middle = `<g transform="translate(${HALF_WIDTH} ${ABOVE})">${content}</g>`;
  const picture = drawing(2 * HALF_WIDTH, height, middle, scale);
  foot.board(
    [0, 0, 0],
    [2 * HALF_WIDTH * UNIT * size, height * UNIT * size],
    surface("#FFFFFF", { picture, crisp: true, lightShare: catches }),
  );
}

/** Somebody at a table: a drawing down to its top, and what the legs under it wear. */
export interface Sitter extends Lower {
  readonly drawing: string;
}

/**
 * Puts somebody on a seat 43 cm high in front of a table, looking along +z. Head, chest and arms are a drawing that
 * stands upright in the room and shows the side that the eye sees; the legs under the table are solid.
 */
export function addSittingPupil(seat: Model, pupil: Pupil, eye: Point): void {
  const bearing = seat.bearing(eye);
  const lower: Lower = { cloth: clothInks.grey, skirt: isGirl(pupil) };
  if (Math.cos(bearing) > 0) {
    addFacingSitter(seat, { ...lower, drawing: drawSittingFromFront(pupil) }, eye);
    return;
  }
  // The drawing turns its back to the eye; who sits askew to it would else look past what lies before him.
  const askew = Math.cos(bearing) > -0.8 ? (Math.sign(bearing) as -1 | 1) : 0;
  const drawing = drawSittingFromBehind({ ...pupil, looks: pupil.looks || askew });
  addSitter(seat, { ...lower, drawing }, eye, { ...SEAT, ahead: -0.14 });
}

/** The same for a drawing of somebody whom one sees from across the table. */
export function addFacingSitter(seat: Model, sitter: Sitter, eye: Point): void {
  addSitter(seat, sitter, eye, { ...TABLE, ahead: 0.3 });
  // The waist, as far as one sees it under a table: higher up it would stand out beside the drawing.
  seat.taper([-0.13, 0.46, 0.08], [0.26, 0.16, 0.16], [0.9, 0.9], "#DAD8E0");
}

function addSitter(seat: Model, sitter: Sitter, eye: Point, foot: typeof SEAT & { ahead: number }): void {
  addUprightDrawing(
    seat.at(0, foot.metres, foot.ahead, seat.bearing(eye) + Math.PI),
    sitter.drawing,
    foot.units,
  );
  addSittingLegs(seat, sitter);
}

/** Somebody on foot, going along +z. */
export function addStandingPupil(foot: Model, pupil: Pupil, eye: Point): void {
  const bearing = foot.bearing(eye);
  const ahead = Math.cos(bearing);
  const seen = ahead > 0.75 ? "front" : ahead < -0.75 ? "behind" : "side";
  const content = drawStanding(pupil, seen);
  const isMirrored = seen === "side" && bearing < 0;
  addStandingFigure(
    foot,
    isMirrored ? `<g transform="scale(-1 1)">${content}</g>` : content,
    eye,
    pupil.height,
  );
}

/** A drawing of somebody down to the soles, on its feet; with a white shirt, right in the sun, it `catches` less. */
export function addStandingFigure(
  foot: Model,
  content: string,
  eye: Point,
  size = 1,
  catches = OUTDOORS,
): void {
  const stand = foot.at(0, 0, 0, foot.bearing(eye) + Math.PI);
  addUprightDrawing(stand, content, SOLES, { scale: 0.5, size, catches });
  // A thin board's own shadow is a hair's breadth, seen from a man's height; this one keeps the feet on the ground.
  stand.ball([0.5, 0.003, 0.12], [0.85, 0.004, 0.42], softShadow);
  stand.ball([0.4, 0.004, 0.08], [0.66, 0.005, 0.3], shadow);
}
