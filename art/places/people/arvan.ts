import { arvan } from "../../people/cast/arvan";
import type { Person } from "../../people/Person";
import { openBook } from "./openBook";
import { drawSeated } from "./seated";
import type { Sitter } from "./standees";

const lookingDown = { ...arvan.face.eyes, height: 9, lid: -0.1 };

const withBook = (person: Person): Sitter =>
  drawSeated(
    person,
    { elbow: [-146, 404], wrist: [-116, 410], hand: { pose: "hold", angle: -100 } },
    { elbow: [138, 404], wrist: [116, 410], hand: { pose: "hold", angle: 100, thumbLeft: true } },
    openBook("terracotta"),
  );

/** Arvan reads, also while he eats. */
export const arvanReading = (): Sitter => withBook({ ...arvan, face: { ...arvan.face, eyes: lookingDown } });

/** Somebody has asked him something. */
export const arvanLookingUp = (): Sitter => withBook(arvan);
