import { drawing } from "../model/drawing";
import type { Model } from "../model/Model";
import { surface } from "../model/materials";
import type { Point } from "../trace/scene";
import { drawFacing, drawFromBehind } from "./drawPupil";
import type { Pupil } from "./Pupil";
import { drawStanding, SOLES } from "./standing";

/** Metres to a unit of the drawings. */
const UNIT = 0.0012;
const HALF_WIDTH = 185;
/** Room above the crown for hair. */
const ABOVE = 50;
const TABLE = { units: 442, metres: 0.74 };
const SEAT = { units: 714, metres: 0.43 };
/** A flat drawing catches less light than the round bodies it stands for. */
const BRIGHTNESS = 1.1;
const trousers = "#7C8298";

/** Sets up a drawing whose lowest visible line, `units` below the crown, stands at the group's origin. */
function standUp(foot: Model, content: string, units: number, { scale = 0.8, size = 1 } = {}): void {
  const height = units + ABOVE;
  const middle = `<g transform="translate(${HALF_WIDTH} ${ABOVE})">${content}</g>`;
  const picture = drawing(2 * HALF_WIDTH, height, middle, scale);
  foot.board(
    [0, 0, 0],
    [2 * HALF_WIDTH * UNIT * size, height * UNIT * size],
    surface("#FFFFFF", { picture, crisp: true, shade: BRIGHTNESS }),
  );
}

/**
 * Puts somebody on a seat 43 cm high in front of a table, looking along +z. Head, chest and arms are a drawing that
 * stands upright in the room and shows the side that the eye sees; the legs under the table are solid.
 */
export function sitPupil(seat: Model, pupil: Pupil, eye: Point): void {
  const bearing = seat.bearing(eye);
  const isFacing = Math.cos(bearing) > 0;
  const foot = isFacing ? TABLE : SEAT;
  const stand = seat.at(0, foot.metres, isFacing ? 0.3 : -0.14, bearing + Math.PI);
  standUp(stand, isFacing ? drawFacing(pupil) : drawFromBehind(pupil), foot.units);
  for (const side of [-1, 1]) {
    seat.bar([side * 0.09, 0.5, -0.02], [side * 0.11, 0.5, 0.36], 0.07, trousers);
    seat.bar([side * 0.11, 0.5, 0.36], [side * 0.11, 0.1, 0.38], 0.05, trousers);
    seat.ball([side * 0.11, 0.04, 0.42], [0.045, 0.04, 0.11], "#3A3547");
  }
  if (isFacing) seat.taper([-0.13, 0.46, 0.08], [0.26, 0.26, 0.16], [0.9, 0.9], "#DAD8E0");
}

/** Somebody on foot, going along +z. */
export function standPupil(foot: Model, pupil: Pupil, eye: Point): void {
  const bearing = foot.bearing(eye);
  const ahead = Math.cos(bearing);
  const seen = ahead > 0.75 ? "front" : ahead < -0.75 ? "behind" : "side";
  const content = drawStanding(pupil, seen);
  const isMirrored = seen === "side" && bearing < 0;
  const stand = foot.at(0, 0, 0, bearing + Math.PI);
  standUp(stand, isMirrored ? `<g transform="scale(-1 1)">${content}</g>` : content, SOLES, {
    scale: 0.5,
    size: pupil.height,
  });
}
