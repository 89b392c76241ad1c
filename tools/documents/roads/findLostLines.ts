import { type Command, scriptLine } from "../../../game/builders/command";
import type { GameDocument } from "../../../game/builders/document";
import { storySceneName } from "../../../game/names/scenes";
import { tellLine } from "../tellLine";
import type { Moment, PlayedScene, Roads } from "./Roads";
import { waysOn } from "./waysOn";

/**
 * Lines to which no road leads, though one comes to their scene. What has one cause is told once: lines that follow each
 * other, and all that wait for the same scene. What lies behind a circle is not told, but the circle itself.
 */
export function findLostLines(
  { scenes }: Roads,
  circles: ReadonlyMap<Command, unknown>,
  lostScenes: readonly GameDocument[],
): string[] {
  const faults = new Map<Moment, string>();
  for (const { commands, moments } of scenes.values()) {
    let above: Moment | undefined;
    for (const [place, command] of commands.entries()) {
      const isLost = !moments[place];
      if (!isLost) above = moments[place];
      const line = command[scriptLine];
      if (!isLost || !above || !line || !isMissed(commands, place, lostScenes)) continue;
      const called = calledBy(above);
      const why = called ? `: "${storySceneName(called)}", played above it, never comes back` : "";
      // A scene is found behind those that call it: the last line is the nearest to the cause.
      faults.set(findCause(above), tellLine(line, `no road comes to this line${why}`));
      above = undefined;
    }
  }
  return [...faults].filter(([{ command }]) => !circles.has(command!)).map(([, fault]) => fault);
}

/** Directions may be left over behind a road's end, but not what is said or leads to a scene that nothing else leads to. */
function isMissed(commands: readonly Command[], place: number, lostScenes: readonly GameDocument[]): boolean {
  const { plays = [], leavesFor } = waysOn(commands, place);
  return (
    commands[place]!.id === "gs.ShowMessage" ||
    lostScenes.some(({ uid }) => uid === leavesFor || plays.includes(uid))
  );
}

const calledBy = (moment: Moment): PlayedScene | undefined =>
  moment.next.find(({ scene }) => scene.callers.includes(moment))?.scene;

/** Where the road behind a moment really ends: there, or in the scene that is called there, or in one that this calls. */
function findCause(moment: Moment, waiting: readonly Moment[] = []): Moment {
  const last = calledBy(moment)?.moments.findLast(Boolean);
  return last && !waiting.includes(last) ? findCause(last, [...waiting, moment]) : moment;
}
