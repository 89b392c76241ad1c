import { ink, shape } from "../../lib/svg";
import { aliyah } from "../../people/cast/aliyah";
import { julius } from "../../people/cast/julius";
import { drawOpenBook, drawUpsideDownTitle } from "./openBook";
import { drawSeatedCharacter } from "./seated";
import type { Sitter } from "./standees";

/** Draws Aliyah with folded arms at a table. */
export const drawAliyahListening = (): Sitter =>
  drawSeatedCharacter(
    aliyah,
    { elbow: [-132, 376], wrist: [-40, 412], hand: { pose: "flat", angle: -90 } },
    { elbow: [132, 382], wrist: [50, 414], hand: { pose: "flat", angle: 90, thumbLeft: true } },
  );

/** Draws Julius at a table, eating crisps. */
export const drawJuliusEating = (): Sitter =>
  drawSeatedCharacter(
    julius,
    { elbow: [-146, 410], wrist: [-30, 424], hand: { pose: "flat", angle: -90 } },
    { elbow: [140, 410], wrist: [152, 320], hand: { pose: "hold", angle: 176, thumbLeft: true } },
    shape("138,226 158,206 186,212 194,236 184,262 150,264", {
      fill: "#F2CE84",
      line: "#A8742E",
      inside: ink("144,242 164,226 188,232", 5, "#D9A450"),
    }),
  );

/** Draws Julius at a table, reading a book that he holds upside down. */
export const drawJuliusReading = (): Sitter =>
  drawSeatedCharacter(
    julius,
    { elbow: [-146, 404], wrist: [-116, 410], hand: { pose: "hold", angle: -100 } },
    { elbow: [138, 404], wrist: [116, 410], hand: { pose: "hold", angle: 100, thumbLeft: true } },
    drawOpenBook("blue", drawUpsideDownTitle("NOVEL")),
  );
