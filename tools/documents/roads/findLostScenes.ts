/*
 * Plays the story from every written scene and compares the result with the roads already played:
 * what appears only in the first, and does not hang on a waiting scene, is lost. The lost scenes
 * are then reduced to those at the beginning of a chain or circle. If a played scene has an
 * unreached line that would lead to one of them, that line is told instead.
 */
import { storySceneName, waitingScenes } from "../../../game/names/scenes";
import { type ScriptLine, scriptLine } from "../../../game/words/command";
import type { GameDocument } from "../../../game/words/document";
import { commandsOf } from "../findFaults";
import { tellLine } from "../tellLine";
import { type PlayedScene, Roads } from "./Roads";
import { waysOn } from "./waysOn";

/** Scenes that nothing leads to. What they lead to is not told, and of those that lead to each other only the first. */
export function findLostScenes(documents: readonly GameDocument[], { scenes }: Roads): string[] {
  const follow = (starts: readonly PlayedScene[]) => new Roads(documents, starts.map(uidOf)).scenes;
  const written = new Roads(documents, documents.filter(isWritten).map(uidOf)).scenes;
  const waiting = follow(
    [...written.values()].filter((scene) => waitingScenes.includes(storySceneName(scene))),
  );
  // Taken from written, because isLedTo compares scene objects and each Roads makes its own.
  const lost = [...written.values()].filter(({ uid }) => !scenes.has(uid) && !waiting.has(uid));

  // A scene that leads to itself does not count as led to, or it would drop out of the first
  // choice.
  const isLedTo = (scene: PlayedScene): boolean =>
    [...scene.callers, ...scene.farewells].some((way) => way.scene !== scene && lost.includes(way.scene));
  const told = lost.filter((scene) => !isLedTo(scene));
  const followed = new Set(follow(told).keys());
  // What remains is led to by lost scenes in a circle. If A and B lead to each other, A is told,
  // and following it covers B.
  for (const scene of lost) {
    if (followed.has(scene.uid)) continue;
    told.push(scene);
    for (const uid of follow([scene]).keys()) followed.add(uid);
  }
  const ways = findLostWays([...scenes.values()]);
  const faults = told.map((scene) => {
    const way = ways.get(scene.uid);
    if (way) return tellLine(way, "no road comes to this line");
    const fault = `no road leads to this scene; the row of a menu does, or [change ${storySceneName(scene)}]`;
    return tellLine(scene.commands[0]![scriptLine]!, fault);
  });
  // One unreached line may lead to several lost scenes, which gives the same fault more than once.
  return [...new Set(faults)];
}

/** Lines of played scenes that would lead to others, by the uids of these, if a road came there. */
function findLostWays(scenes: readonly PlayedScene[]): Map<string, ScriptLine> {
  const ways = new Map<string, ScriptLine>();
  for (const { commands, moments } of scenes) {
    for (const [place, command] of commands.entries()) {
      const line = command[scriptLine];
      if (moments[place] || !line) continue;
      const { plays = [], leavesFor } = waysOn(commands, place);
      // If several lines lead to the same scene, the last one found is kept.
      for (const uid of [...plays, leavesFor ?? ""]) ways.set(uid, line);
    }
  }
  return ways;
}

const uidOf = ({ uid }: { readonly uid: string }): string => uid;
const isWritten = (document: GameDocument): boolean => Boolean(commandsOf(document)[0]?.[scriptLine]);
