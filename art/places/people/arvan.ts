import { arvan } from "../../people/cast/arvan";
import type { Person } from "../../people/Person";
import { drawOpenBook } from "./openBook";
import { drawSeatedCharacter } from "./seated";
import type { Sitter } from "./standees";

const lookingDown = { ...arvan.face.eyes, height: 9, lid: -0.1 };

const drawWithBook = (person: Person): Sitter =>
  drawSeatedCharacter(
    person,
    { elbow: [-146, 404], wrist: [-116, 410], hand: { pose: "hold", angle: -100 } },
    { elbow: [138, 404], wrist: [116, 410], hand: { pose: "hold", angle: 100, thumbLeft: true } },
    drawOpenBook("terracotta"),
  );

/** Draws Arvan at a table, reading his book. */
export const drawArvanReading = (): Sitter =>
  drawWithBook({ ...arvan, face: { ...arvan.face, eyes: lookingDown } });

/** Draws Arvan at a table, looking up from his book. */
export const drawArvanLookingUp = (): Sitter => drawWithBook(arvan);
