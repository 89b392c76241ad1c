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

type FindNeighbours = (node: StoryNode) => readonly StoryNode[];

/** Returns an error for each dead end, at which the player could not continue. */
export function findDeadEnds({ scenes, nodes }: StoryGraph): string[] {
  const predecessors = findPredecessors(nodes);
  const errors = [...scenes.values()].flatMap((scene) => {
    const end = findEndNode(scene);
    return end && scene.changedFrom.length > 0 && !isGameMenu(scene)
      ? [describeDeadEnd(end, (node) => predecessors.get(node)!)]
      : [];
  });
  // Removes duplicates: scenes whose last command calls the same scene cause the same error.
  return [...new Set(errors)];
}

/** Whether a scene is one of the game's menus. Their buttons still work when all commands have run. */
const isGameMenu = ({ commands }: ReachedScene): boolean =>
  commands.length > 0 && !commands.some((command) => command[scriptLine]);

/**
 * Whether a command waits for the player, shows buttons or changes the scene. The search for the cause of a dead end
 * stops at these landmarks.
 */
const isLandmark = ({ command }: StoryNode): boolean =>
  command !== undefined && (waitsForPlayer(command) || command.id === "vn.ChangeScene");

/**
 * Returns all nodes on the routes from `start` to the nearest landmarks, including the landmarks. `findNeighbours`
 * decides whether the routes lead forwards or backwards.
 */
function collectUpToLandmarks(start: StoryNode, findNeighbours: FindNeighbours): StoryNode[] {
  const found = new Set(findNeighbours(start));
  // The loop also visits the nodes that it adds.
  for (const node of found)
    if (!isLandmark(node)) for (const neighbour of findNeighbours(node)) found.add(neighbour);
  return [...found];
}

/** Whether a node is a message after which the story stops, so that the writer could add [ending] below it. */
const isLastMessage = (node: StoryNode): boolean =>
  node.command?.id === "gs.ShowMessage" && !collectUpToLandmarks(node, ({ next }) => next).some(isLandmark);

/**
 * Returns the scene that the writer should extend, in which all routes to the dead end `end` meet. If the scene of
 * `end` always ends with a call, returns the called scene, unless the change would affect other callers.
 */
function findMeetingScene(end: StoryNode, findPrevious: FindNeighbours): ReachedScene {
  const [previous, ...others] = new Set(findPrevious(end));
  const isOnlyRoute =
    previous && others.length === 0 && !isLandmark(previous) && new Set(previous.next).size === 1;
  return isOnlyRoute && !findReturnLine(previous.scene)
    ? findMeetingScene(previous, findPrevious)
    : end.scene;
}

const findReturnLine = ({ commands }: ReachedScene): ScriptLine | undefined =>
  commands.flatMap((command) => command[scriptLine] ?? []).find(({ text }) => /^\[\s*return\b/.test(text));

function describeDeadEnd(end: StoryNode, findPrevious: FindNeighbours): string {
  const returnLine = findReturnLine(end.scene);
  if (returnLine)
    return formatLineError(
      returnLine,
      "[return] works only in a called scene, but this scene can also start without a call; write [change …] or [ending] instead",
    );
  const before = collectUpToLandmarks(end, findPrevious);
  const empty = [end, ...before].find(({ scene }) => scene.commands.length === 0)?.scene;
  if (empty) return describeEmptyScene(empty);

  const landmarks = before.filter(isLandmark);
  const areLastMessages = landmarks.every(isLastMessage);
  if (areLastMessages && landmarks.length === 1)
    return formatLineError(
      scriptLineOf(landmarks[0]!)!,
      "dead end: the story stops after this message; write [ending] directly below it, or [change …] to continue with another scene",
    );
  const { id, [scriptLine]: line } = findMeetingScene(end, findPrevious).commands.findLast(
    ({ indent }) => indent === 0,
  )!;
  const below = id.startsWith("gs.Condition") ? "below the matching [end if]" : "below this line";
  return formatLineError(
    line!,
    areLastMessages
      ? `dead end: several routes stop here; write [change …] ${below}, or [ending] directly below the last message of each route`
      : `dead end: the story stops here; write [change …] ${below}, or a last message and [ending]`,
  );
}

function describeEmptyScene(scene: ReachedScene): string {
  const [line = { position: "game/story", text: "" }] = [...scene.changedFrom, ...scene.callers].flatMap(
    (node) => scriptLineOf(node) ?? [],
  );
  return formatLineError(
    line,
    `dead end: the scene "${storySceneName(scene)}" is empty; write its text, or lead to another scene`,
  );
}

const scriptLineOf = ({ command }: StoryNode): ScriptLine | undefined => command?.[scriptLine];
