import type { GameDocument } from "../../../game/builders/document";
import { screenUids } from "../../../game/names/scenes";
import { findAbsentFigures } from "./findAbsentFigures";
import { findCircles, tellCircle } from "./findCircles";
import { findLostLines } from "./findLostLines";
import { findLostScenes, tellLostScene } from "./findLostScenes";
import { findStops } from "./findStops";
import { Roads } from "./Roads";

/** Follows every road from the title. What has one cause is told once. */
export function findRoadFaults(documents: readonly GameDocument[]): string[] {
  const roads = new Roads(documents, [screenUids["Title Screen"]]);
  const circles = findCircles(roads);
  const lostScenes = findLostScenes(documents, roads);
  const faults = [
    ...findStops(roads),
    ...Array.from(circles, ([last, circle]) => tellCircle(last, circle)),
    ...findLostLines(roads, circles, lostScenes),
    ...findAbsentFigures(roads),
  ];
  // Behind one of these whole scenes may be lost, which are found again once it is mended.
  return faults.length > 0 ? faults : lostScenes.map(tellLostScene);
}
