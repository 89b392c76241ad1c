import { type Command, scriptLine } from "../../../game/builders/command";
import type { GameDocument } from "../../../game/builders/document";
import { storySceneName } from "../../../game/names/scenes";
import { formatLineError } from "../formatLineError";
import { findSuccessors } from "./findSuccessors";
import type { ReachedScene, StoryGraph, StoryNode } from "./StoryGraph";

/**
 * Returns errors for unreachable lines in reachable scenes. Consecutive lines share one error, and so do all calls of a
 * scene that never returns. Omits lines after an infinite loop, which has its own error.
 */
export function findUnreachableLines(
  { scenes }: StoryGraph,
  loops: ReadonlyMap<Command, unknown>,
  unreachableScenes: readonly GameDocument[],
): string[] {
  const errors = new Map<StoryNode, string>();
  for (const { commands, nodes } of scenes.values()) {
    let above: StoryNode | undefined;
    for (const [index, command] of commands.entries()) {
      const isUnreachable = !nodes[index];
      if (!isUnreachable) above = nodes[index];
      const line = command[scriptLine];
      if (!isUnreachable || !above || !line || !isWorthReporting(commands, index, unreachableScenes))
        continue;
      // The called scene's error replaces its caller's error, which has the same cause: `scenes` lists callers first.
      errors.set(
        findStoppingNode(above),
        formatLineError(line, describeUnreachableLine(findCalledScene(above))),
      );
      above = undefined;
    }
  }
  return [...errors].filter(([{ command }]) => !loops.has(command!)).map(([, error]) => error);
}

function describeUnreachableLine(called: ReachedScene | undefined): string {
  if (!called)
    return "this line is unreachable; remove it, or write [label x] above it and lead to it from another line with [jump x]";
  const name = storySceneName(called);
  return `this line is unreachable, because "${name}" is called above and never returns; remove this line, or remove [change …] or [ending] from "${name}"`;
}

/**
 * Whether an unreachable command is a message, or leads to an unreachable scene. Other unreachable commands are
 * harmless.
 */
function isWorthReporting(
  commands: readonly Command[],
  index: number,
  unreachableScenes: readonly GameDocument[],
): boolean {
  const { calledScenes = [], nextScene } = findSuccessors(commands, index);
  return (
    commands[index]!.id === "gs.ShowMessage" ||
    unreachableScenes.some(({ uid }) => uid === nextScene || calledScenes.includes(uid))
  );
}

/** Returns the scene that a command calls, or undefined if the command calls none. */
const findCalledScene = (node: StoryNode): ReachedScene | undefined =>
  node.next.find(({ scene }) => scene.callers.includes(node))?.scene;

/**
 * Returns the node at which the story stops before an unreachable line: `node` itself or, if `node` calls a scene, the
 * last reachable node there. Follows nested calls.
 */
function findStoppingNode(node: StoryNode, callers: readonly StoryNode[] = []): StoryNode {
  const last = findCalledScene(node)?.nodes.findLast(Boolean);
  return last && !callers.includes(last) ? findStoppingNode(last, [...callers, node]) : node;
}
