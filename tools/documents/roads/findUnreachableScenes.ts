import { scriptLine } from "../../../game/builders/command";
import type { GameDocument } from "../../../game/builders/document";
import { storySceneName, waitingScenes } from "../../../game/names/scenes";
import { commandsOf } from "../findFaults";
import { formatLineError } from "../formatLineError";
import { StoryGraph } from "./StoryGraph";

/**
 * Returns the unreachable scenes, but omits `waitingScenes`, which the story does not use yet, and scenes to which
 * another unreachable scene leads. If unreachable scenes lead to each other, only the first of them is returned.
 */
export function findUnreachableScenes(
  documents: readonly GameDocument[],
  { scenes }: StoryGraph,
): GameDocument[] {
  const findScenesReachableFrom = (starts: readonly GameDocument[]) =>
    new StoryGraph(
      documents,
      starts.map(({ uid }) => uid),
    ).scenes;
  const written = documents.filter((document) => commandsOf(document)[0]?.[scriptLine]);
  const waiting = findScenesReachableFrom(written.filter((scene) => waitingScenes.includes(nameOf(scene))));

  let unreachable: GameDocument[] = [];
  for (const scene of written) {
    if (scenes.has(scene.uid) || waiting.has(scene.uid)) continue;
    if (findScenesReachableFrom(unreachable).has(scene.uid)) continue;
    const following = findScenesReachableFrom([scene]);
    unreachable = [...unreachable.filter(({ uid }) => !following.has(uid)), scene];
  }
  return unreachable;
}

export const describeUnreachableScene = (scene: GameDocument): string =>
  formatLineError(
    commandsOf(scene)[0]![scriptLine]!,
    `this scene is unreachable; lead to it from another scene with [change ${nameOf(scene)}] or an answer of a [menu], or add it to waitingScenes in game/names/scenes.ts`,
  );

const nameOf = ({ uid, items: { name } }: GameDocument): string => storySceneName({ uid, name });
