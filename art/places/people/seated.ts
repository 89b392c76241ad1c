import { drawArm } from "../../people/arms";
import { drawFigure } from "../../people/figure";
import type { Arm, Person } from "../../people/Person";
import type { Sitter } from "./standees";

/** Draws a character of the story at a table. Both arms are in front of the chest and may hold a `thing`. */
export function drawSeatedCharacter(person: Person, nearArm: Arm, farArm: Arm, thing = ""): Sitter {
  const seated = { ...person, lean: 0, nearArm, farArm };
  const held = thing + drawArm(seated, "far");
  const figure = drawFigure({ ...seated, outfit: { ...seated.outfit, held } });
  return {
    drawing: person.mirrored ? `<g transform="scale(-1 1)">${figure}</g>` : figure,
    cloth: person.outfit.lower,
    skirt: person.outfit.skirt,
  };
}
