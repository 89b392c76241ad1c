import { area, ink, shape } from "../../lib/svg";
import { arvan } from "../../people/cast/arvan";
import { drawSeated } from "./seated";

/** Seen from its cover; above it the edges of the pages. */
const openBook = () =>
  shape("-96,312* 0,328* 96,312* 100,428* 0,446* -100,428*", {
    fill: "#C8654A",
    line: "#6E3428",
    lineWidth: 2.6,
    inside: ink("0,320 0,390 0,450", 8, "#8E4434", { start: 1, end: 1 }),
  }) + area("-90,303* 0,320* 90,303* 94,313* 0,330* -94,313*", "#FFF8E8");

const lookingDown = { ...arvan.face.eyes, height: 9, lid: -0.1 };

/** Arvan reads, also while he eats. */
export const arvanReading = (): string =>
  drawSeated(
    { ...arvan, face: { ...arvan.face, eyes: lookingDown } },
    { elbow: [-146, 404], wrist: [-116, 410], hand: { pose: "hold", angle: -100 } },
    { elbow: [138, 404], wrist: [116, 410], hand: { pose: "hold", angle: 100, thumbLeft: true } },
    openBook(),
  );
