import type { GameDocument } from "../../../game/builders/document";
import { screenUids } from "../../../game/names/scenes";
import { findCharacterExitErrors } from "./findCharacterExitErrors";
import { findDeadEnds } from "./findDeadEnds";
import { describeInfiniteLoop, findInfiniteLoops } from "./findInfiniteLoops";
import { findUnreachableLines } from "./findUnreachableLines";
import { describeUnreachableScene, findUnreachableScenes } from "./findUnreachableScenes";
import { StoryGraph } from "./StoryGraph";

/** Follows every road from the title. What has one cause is told once. */
export function findRoadFaults(documents: readonly GameDocument[]): string[] {
  const roads = new StoryGraph(documents, [screenUids["Title Screen"]]);
  const circles = findInfiniteLoops(roads);
  const lostScenes = findUnreachableScenes(documents, roads);
  const faults = [
    ...findDeadEnds(roads),
    ...Array.from(circles, ([last, circle]) => describeInfiniteLoop(last, circle)),
    ...findUnreachableLines(roads, circles, lostScenes),
    ...findCharacterExitErrors(roads),
  ];
  // Behind one of these whole scenes may be lost, which are found again once it is mended.
  return faults.length > 0 ? faults : lostScenes.map(describeUnreachableScene);
}
