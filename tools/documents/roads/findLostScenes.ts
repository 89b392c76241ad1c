import { storyScenes } from "../../../game/names/scenes";
import { scriptLine } from "../../../game/words/command";
import type { GameDocument } from "../../../game/words/document";
import { commandsOf } from "../findFaults";
import { tellLine } from "../tellLine";
import { Roads } from "./Roads";

/**
 * New scenes that nothing leads to. Those that `game/names/scenes.ts` lists may wait for their time, and what they lead
 * to waits with them. Of new ones that lead to each other the first is told.
 */
export function findLostScenes(documents: readonly GameDocument[], { scenes }: Roads): string[] {
  const listed = Object.values(storyScenes).map(({ uid }) => uid);
  const written = documents.filter((document) => commandsOf(document)[0]?.[scriptLine]);
  const isNew = ({ uid }: GameDocument) => !listed.includes(uid) && !scenes.has(uid);
  if (!written.some(isNew)) return [];

  const follow = (starts: readonly GameDocument[]) =>
    new Roads(
      documents,
      starts.map(({ uid }) => uid),
    ).scenes;
  const joined = follow(written.filter(({ uid }) => listed.includes(uid)));
  const lost = written.filter((scene) => isNew(scene) && !joined.has(scene.uid));
  const ways = new Map(lost.map((scene) => [scene, follow([scene])]));
  const isFollowing = (scene: GameDocument, index: number) =>
    lost.some(
      (other, place) =>
        other !== scene &&
        ways.get(other)!.has(scene.uid) &&
        (place < index || !ways.get(scene)!.has(other.uid)),
    );
  return lost
    .filter((scene, index) => !isFollowing(scene, index))
    .map((scene) =>
      tellLine(
        commandsOf(scene)[0]![scriptLine]!,
        `no road leads to this scene; the row of a menu does, or [change ${scene.items.name}]`,
      ),
    );
}
