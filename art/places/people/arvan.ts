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

/** Arvan reads, also while he eats. */
export const drawArvanReading = (): Sitter =>
  drawWithBook({ ...arvan, face: { ...arvan.face, eyes: lookingDown } });

/** Somebody has asked him something. */
export const drawArvanLookingUp = (): Sitter => drawWithBook(arvan);
