import type { GameDocument } from "../../../game/builders/document";
import { screenUids } from "../../../game/names/scenes";
import { findCharacterExitErrors } from "./findCharacterExitErrors";
import { findDeadEnds } from "./findDeadEnds";
import { describeInfiniteLoop, findInfiniteLoops } from "./findInfiniteLoops";
import { findUnreachableLines } from "./findUnreachableLines";
import { describeUnreachableScene, findUnreachableScenes } from "./findUnreachableScenes";
import { StoryGraph } from "./StoryGraph";

/**
 * Follows every route through the story, from the title screen on. Returns errors for dead ends, infinite loops,
 * unreachable lines and scenes, and characters that exit without being on the stage.
 */
export function findRoadFaults(documents: readonly GameDocument[]): string[] {
  const graph = new StoryGraph(documents, [screenUids["Title Screen"]]);
  const loops = findInfiniteLoops(graph);
  const unreachableScenes = findUnreachableScenes(documents, graph);
  const errors = [
    ...findDeadEnds(graph),
    ...Array.from(loops, ([last, loop]) => describeInfiniteLoop(last, loop)),
    ...findUnreachableLines(graph, loops, unreachableScenes),
    ...findCharacterExitErrors(graph),
  ];
  // Unreachable scenes are reported only if there are no other errors, because these errors may be the cause.
  return errors.length > 0 ? errors : unreachableScenes.map(describeUnreachableScene);
}
