import { drawFigure, placeFigure } from "../../people/figure";
import type { Person } from "../../people/Person";
import { drawing } from "../model/drawing";
import type { Model } from "../model/Model";
import { surface } from "../model/materials";
import type { Point } from "../trace/scene";
import { UNIT } from "./standees";

const [WIDTH, HEIGHT, ABOVE] = [440, 1000, 80];

/** Adds a person who stands so close to the camera that only the part above the knees is visible. */
export function addNearFigure(spot: Model, person: Person, eye: Point): void {
  const picture = drawing(WIDTH, HEIGHT, placeFigure(drawFigure(person), person, WIDTH / 2, ABOVE, 1));
  const foot = spot.at(0, 0, 0, spot.bearing(eye) + Math.PI);
  foot.board([0, 0.64, 0], [WIDTH * UNIT, HEIGHT * UNIT], surface("#FFFFFF", { picture, crisp: true }));
}
