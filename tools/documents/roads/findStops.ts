import { type ScriptLine, scriptLine } from "../../../game/builders/command";
import { storySceneName } from "../../../game/names/scenes";
import { tellLine } from "../tellLine";
import { endOf, findEarlier, type Moment, type PlayedScene, type Roads } from "./Roads";
import { asksPlayer } from "./waysOn";

type Ways = (moment: Moment) => readonly Moment[];

/** Roads that just stop: the player sits before a picture that answers no tap. */
export function findStops({ scenes, moments }: Roads): string[] {
  const earlier = findEarlier(moments);
  const faults = [...scenes.values()].flatMap((scene) => {
    const end = endOf(scene);
    return end && scene.farewells.length > 0 && !isScreen(scene)
      ? [tellStop(end, (moment) => earlier.get(moment)!)]
      : [];
  });
  // Several scenes may have called the one that has the last message.
  return [...new Set(faults)];
}

/** One of the game's menus, whose buttons work at its end too. */
const isScreen = ({ commands }: PlayedScene): boolean =>
  commands.length > 0 && !commands.some((command) => command[scriptLine]);

/** What a writer knows a road by. What stands between two of these only sets the scene for the second. */
const isStation = ({ command }: Moment): boolean =>
  command !== undefined && (asksPlayer(command) || command.id === "vn.ChangeScene");

/** All that comes on any way, up to the next stations. */
function follow(start: Moment, ways: Ways): Moment[] {
  const found = new Set(ways(start));
  // The set grows meanwhile.
  for (const moment of found) if (!isStation(moment)) for (const next of ways(moment)) found.add(next);
  return [...found];
}

/** Whether [ending] below it takes nothing away, whoever has called its scene. */
const isLastMessage = (moment: Moment): boolean =>
  moment.command?.id === "gs.ShowMessage" && !follow(moment, ({ next }) => next).some(isStation);

/** The scene at whose end the roads have met: the one that stops, or one that was called last and leads nowhere else. */
function findMeeting(end: Moment, earlier: Ways): PlayedScene {
  const [last, ...others] = new Set(earlier(end));
  const isOnlyWay = last && others.length === 0 && !isStation(last) && new Set(last.next).size === 1;
  return isOnlyWay && !findReturn(last.scene) ? findMeeting(last, earlier) : end.scene;
}

const findReturn = ({ commands }: PlayedScene): ScriptLine | undefined =>
  commands.flatMap((command) => command[scriptLine] ?? []).find(({ text }) => /^\[\s*return\b/.test(text));

function tellStop(end: Moment, earlier: Ways): string {
  const wayBack = findReturn(end.scene);
  if (wayBack) return tellLine(wayBack, "a road comes here by [change], so no scene waits to be returned to");
  const before = follow(end, earlier);
  const empty = [end, ...before].find(({ scene }) => scene.commands.length === 0)?.scene;
  if (empty) return tellEmpty(empty);

  const last = before.filter(isStation);
  const isEachLast = last.every(isLastMessage);
  if (isEachLast && last.length === 1)
    return tellLine(
      lineOf(last[0]!)!,
      "a road stops here; [ending] belongs below its last message, or a way on",
    );
  const { id, [scriptLine]: line } = findMeeting(end, earlier).commands.findLast(
    ({ indent }) => indent === 0,
  )!;
  const below = id.startsWith("gs.Condition") ? "below the [end if] of this" : "below this";
  return tellLine(
    line!,
    isEachLast
      ? `roads meet here and stop; a way on belongs ${below}, or [ending] below the last message of each`
      : `a road stops here; a way on belongs ${below}, or a last message and [ending]`,
  );
}

function tellEmpty(scene: PlayedScene): string {
  const [line = { place: "game/story", text: "" }] = [...scene.farewells, ...scene.callers].flatMap(
    (moment) => lineOf(moment) ?? [],
  );
  return tellLine(line, `a road leads to "${storySceneName(scene)}", in which nothing is written`);
}

const lineOf = ({ command }: Moment): ScriptLine | undefined => command?.[scriptLine];
