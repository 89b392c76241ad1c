import { type Command, scriptLine } from "../../../game/builders/command";
import type { GameDocument } from "../../../game/builders/document";
import { storySceneName } from "../../../game/names/scenes";
import { formatLineError } from "../formatLineError";
import { findSuccessors } from "./findSuccessors";
import type { ReachedScene, StoryGraph, StoryNode } from "./StoryGraph";

/**
 * Lines to which no road leads, though one comes to their scene. What has one cause is told once: lines that follow each
 * other, and all that wait for the same scene. What lies behind a circle is not told, but the circle itself.
 */
export function findUnreachableLines(
  { scenes }: StoryGraph,
  circles: ReadonlyMap<Command, unknown>,
  lostScenes: readonly GameDocument[],
): string[] {
  const faults = new Map<StoryNode, string>();
  for (const { commands, nodes: moments } of scenes.values()) {
    let above: StoryNode | undefined;
    for (const [place, command] of commands.entries()) {
      const isLost = !moments[place];
      if (!isLost) above = moments[place];
      const line = command[scriptLine];
      if (!isLost || !above || !line || !isWorthReporting(commands, place, lostScenes)) continue;
      const called = findCalledScene(above);
      const why = called ? `: "${storySceneName(called)}", played above it, never comes back` : "";
      // A scene is found behind those that call it: the last line is the nearest to the cause.
      faults.set(findStoppingNode(above), formatLineError(line, `no road comes to this line${why}`));
      above = undefined;
    }
  }
  return [...faults].filter(([{ command }]) => !circles.has(command!)).map(([, fault]) => fault);
}

/** Directions may be left over behind a road's end, but not what is said or leads to a scene that nothing else leads to. */
function isWorthReporting(
  commands: readonly Command[],
  place: number,
  lostScenes: readonly GameDocument[],
): boolean {
  const { calledScenes: plays = [], nextScene: leavesFor } = findSuccessors(commands, place);
  return (
    commands[place]!.id === "gs.ShowMessage" ||
    lostScenes.some(({ uid }) => uid === leavesFor || plays.includes(uid))
  );
}

const findCalledScene = (moment: StoryNode): ReachedScene | undefined =>
  moment.next.find(({ scene }) => scene.callers.includes(moment))?.scene;

/** Where the road behind a moment really ends: there, or in the scene that is called there, or in one that this calls. */
function findStoppingNode(moment: StoryNode, waiting: readonly StoryNode[] = []): StoryNode {
  const last = findCalledScene(moment)?.nodes.findLast(Boolean);
  return last && !waiting.includes(last) ? findStoppingNode(last, [...waiting, moment]) : moment;
}
