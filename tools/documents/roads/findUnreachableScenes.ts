import { scriptLine } from "../../../game/builders/command";
import type { GameDocument } from "../../../game/builders/document";
import { storySceneName, waitingScenes } from "../../../game/names/scenes";
import { commandsOf } from "../findFaults";
import { formatLineError } from "../formatLineError";
import { StoryGraph } from "./StoryGraph";

/** Scenes that no road leads to: not what they lead to, and of those that lead to each other only the first. */
export function findUnreachableScenes(
  documents: readonly GameDocument[],
  { scenes }: StoryGraph,
): GameDocument[] {
  const follow = (starts: readonly GameDocument[]) =>
    new StoryGraph(
      documents,
      starts.map(({ uid }) => uid),
    ).scenes;
  const written = documents.filter((document) => commandsOf(document)[0]?.[scriptLine]);
  const waiting = follow(written.filter((scene) => waitingScenes.includes(nameOf(scene))));

  let lost: GameDocument[] = [];
  for (const scene of written) {
    if (scenes.has(scene.uid) || waiting.has(scene.uid) || follow(lost).has(scene.uid)) continue;
    const following = follow([scene]);
    lost = [...lost.filter(({ uid }) => !following.has(uid)), scene];
  }
  return lost;
}

export const describeUnreachableScene = (scene: GameDocument): string =>
  formatLineError(
    commandsOf(scene)[0]![scriptLine]!,
    `no road leads to this scene; the row of a menu does, or [change ${nameOf(scene)}]; if it is to wait, game/names/scenes.ts lists it`,
  );

const nameOf = ({ uid, items: { name } }: GameDocument): string => storySceneName({ uid, name });
