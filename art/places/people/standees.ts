import { drawing } from "../model/drawing";
import type { Model } from "../model/Model";
import { surface } from "../model/materials";
import type { Point } from "../trace/scene";
import { drawSittingFromBehind, drawSittingFromFront } from "./drawPupil";
import { clothInks } from "./inks";
import { addSittingLegs, type Lower } from "./legs";
import { isGirl, type Pupil } from "./Pupil";
import { drawStanding, SOLES } from "./standing";

/** Metres per unit of the drawings. */
export const UNIT = 0.0012;
const HALF_WIDTH = 185;
/** Space for hair above the top of the head, in units. */
const ABOVE = 75;
const TABLE = { units: 442, metres: 0.74 };
const SEAT = { units: 714, metres: 0.43 };
/**
 * Factors for the light on drawn people. Compared with a round body, a flat drawing receives too little light in a room
 * and too much in the sun.
 */
const INDOORS = 1.1;
const OUTDOORS = 0.7;
/** Colours of a person's shadow on the ground: its middle and its edge. */
const [shadow, softShadow] = ["#6E6268", "#A08E84"];

/**
 * Adds a drawing of a person as an upright board. The board ends `units` below the top of the head; this lower edge is
 * at the origin.
 */
function addUprightDrawing(
  foot: Model,
  content: string,
  units: number,
  { scale = 0.8, size = 1, lightShare = INDOORS } = {},
): void {
  const height = units + ABOVE;
  const middle = `<g transform="translate(${HALF_WIDTH} ${ABOVE})">${content}</g>`;
  const picture = drawing(2 * HALF_WIDTH, height, middle, scale);
  foot.board(
    [0, 0, 0],
    [2 * HALF_WIDTH * UNIT * size, height * UNIT * size],
    surface("#FFFFFF", { picture, crisp: true, lightShare }),
  );
}

/** A person at a table: the SVG of the part above the table, and the clothes of the legs under the table. */
export interface Sitter extends Lower {
  readonly drawing: string;
}

/**
 * Adds a person who sits at a table and faces +z, on a seat that is 43 cm high. The upper body is a flat drawing, from
 * the front or from behind, as the camera sees it. The legs are solid.
 */
export function addSittingPupil(seat: Model, pupil: Pupil, eye: Point): void {
  const bearing = seat.bearing(eye);
  const lower: Lower = { cloth: clothInks.grey, skirt: isGirl(pupil) };
  if (Math.cos(bearing) > 0) {
    addFacingSitter(seat, { ...lower, drawing: drawSittingFromFront(pupil) }, eye);
    return;
  }
  // There is no drawing diagonally from behind. Use the drawing from behind, but turn the head to the side.
  const askew = Math.cos(bearing) > -0.8 ? (Math.sign(bearing) as -1 | 1) : 0;
  const drawing = drawSittingFromBehind({ ...pupil, looks: pupil.looks || askew });
  addSitter(seat, { ...lower, drawing }, eye, { ...SEAT, ahead: -0.14 });
}

/** Adds a finished drawing of a person at a table, seen from the front. */
export function addFacingSitter(seat: Model, sitter: Sitter, eye: Point): void {
  addSitter(seat, sitter, eye, { ...TABLE, ahead: 0.3 });
  // Add the part of the waist that is visible under the table. A higher waist would be visible next to the drawing.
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

/** Adds a person who walks toward +z. */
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

/** Adds a drawing of a whole person with a shadow at the feet. A white shirt in the sun needs a lower `lightShare`. */
export function addStandingFigure(
  foot: Model,
  content: string,
  eye: Point,
  size = 1,
  lightShare = OUTDOORS,
): void {
  const stand = foot.at(0, 0, 0, foot.bearing(eye) + Math.PI);
  addUprightDrawing(stand, content, SOLES, { scale: 0.5, size, lightShare });
  // The shadow of the flat board is almost invisible, and a person without a shadow would seem to float.
  stand.ball([0.5, 0.003, 0.12], [0.85, 0.004, 0.42], softShadow);
  stand.ball([0.4, 0.004, 0.08], [0.66, 0.005, 0.3], shadow);
}
