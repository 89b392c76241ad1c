import { shinta } from "../../people/cast/shinta";
import { drawSeatedCharacter } from "./seated";
import type { Sitter } from "./standees";

/** Draws the mother at the table with folded hands. */
export const drawMotherWaiting = (): Sitter =>
  drawSeatedCharacter(
    { ...shinta, outfit: { ...shinta.outfit, over: "" } },
    { elbow: [-128, 374], wrist: [-40, 412], hand: { pose: "flat", angle: -90 } },
    { elbow: [128, 380], wrist: [48, 414], hand: { pose: "flat", angle: 90, thumbLeft: true } },
  );
