import { type ScriptLine, scriptLine } from "../../../game/builders/command";
import { storySceneName } from "../../../game/names/scenes";
import { formatLineError } from "../formatLineError";
import { waitsForPlayer } from "./findSuccessors";
import {
  findEndNode,
  findPredecessors,
  type ReachedScene,
  type StoryGraph,
  type StoryNode,
} from "./StoryGraph";

type FindNeighbours = (moment: StoryNode) => readonly StoryNode[];

/** Roads that just stop: the player sits before a picture that answers no tap. */
export function findDeadEnds({ scenes, nodes: moments }: StoryGraph): string[] {
  const earlier = findPredecessors(moments);
  const faults = [...scenes.values()].flatMap((scene) => {
    const end = findEndNode(scene);
    return end && scene.changedFrom.length > 0 && !isGameMenu(scene)
      ? [describeDeadEnd(end, (moment) => earlier.get(moment)!)]
      : [];
  });
  // Several scenes may have called the one that has the last message.
  return [...new Set(faults)];
}

/** One of the game's menus, whose buttons work at its end too. */
const isGameMenu = ({ commands }: ReachedScene): boolean =>
  commands.length > 0 && !commands.some((command) => command[scriptLine]);

/** What a writer knows a road by. What stands between two of these only sets the scene for the second. */
const isLandmark = ({ command }: StoryNode): boolean =>
  command !== undefined && (waitsForPlayer(command) || command.id === "vn.ChangeScene");

/** All that comes on any way, up to the next stations. */
function collectUpToLandmarks(start: StoryNode, ways: FindNeighbours): StoryNode[] {
  const found = new Set(ways(start));
  // The set grows meanwhile.
  for (const moment of found) if (!isLandmark(moment)) for (const next of ways(moment)) found.add(next);
  return [...found];
}

/** Whether [ending] below it takes nothing away, whoever has called its scene. */
const isLastMessage = (moment: StoryNode): boolean =>
  moment.command?.id === "gs.ShowMessage" &&
  !collectUpToLandmarks(moment, ({ next }) => next).some(isLandmark);

/** The scene at whose end the roads have met: the one that stops, or one that was called last and leads nowhere else. */
function findMeetingScene(end: StoryNode, earlier: FindNeighbours): ReachedScene {
  const [last, ...others] = new Set(earlier(end));
  const isOnlyWay = last && others.length === 0 && !isLandmark(last) && new Set(last.next).size === 1;
  return isOnlyWay && !findReturnLine(last.scene) ? findMeetingScene(last, earlier) : end.scene;
}

const findReturnLine = ({ commands }: ReachedScene): ScriptLine | undefined =>
  commands.flatMap((command) => command[scriptLine] ?? []).find(({ text }) => /^\[\s*return\b/.test(text));

function describeDeadEnd(end: StoryNode, earlier: FindNeighbours): string {
  const wayBack = findReturnLine(end.scene);
  if (wayBack)
    return formatLineError(wayBack, "a road comes here by [change], so no scene waits to be returned to");
  const before = collectUpToLandmarks(end, earlier);
  const empty = [end, ...before].find(({ scene }) => scene.commands.length === 0)?.scene;
  if (empty) return describeEmptyScene(empty);

  const last = before.filter(isLandmark);
  const isEachLast = last.every(isLastMessage);
  if (isEachLast && last.length === 1)
    return formatLineError(
      scriptLineOf(last[0]!)!,
      "a road stops here; [ending] belongs below its last message, or a way on",
    );
  const { id, [scriptLine]: line } = findMeetingScene(end, earlier).commands.findLast(
    ({ indent }) => indent === 0,
  )!;
  const below = id.startsWith("gs.Condition") ? "below the [end if] of this" : "below this";
  return formatLineError(
    line!,
    isEachLast
      ? `roads meet here and stop; a way on belongs ${below}, or [ending] below the last message of each`
      : `a road stops here; a way on belongs ${below}, or a last message and [ending]`,
  );
}

function describeEmptyScene(scene: ReachedScene): string {
  const [line = { position: "game/story", text: "" }] = [...scene.changedFrom, ...scene.callers].flatMap(
    (moment) => scriptLineOf(moment) ?? [],
  );
  return formatLineError(line, `a road leads to "${storySceneName(scene)}", in which nothing is written`);
}

const scriptLineOf = ({ command }: StoryNode): ScriptLine | undefined => command?.[scriptLine];
