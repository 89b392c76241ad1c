import type { StoredCommand } from "../runtime/documents";
import { RecordManager } from "../services";
import type { Component_CommandFlow } from "./Component_CommandFlow";

/** A position between two commands, given by their uids. At the start or end of the list, one uid is missing. */
interface CommandPosition {
  before?: string;
  next?: string;
}

/** Positions of a saved interpreter and its open loops, in a form that survives most changes to the commands. */
export interface SavedPositions {
  pointer: CommandPosition;
  loops: (CommandPosition | null)[];
}

type CommandWithUid = Pick<StoredCommand, "uid"> | undefined;

export function describePositions(
  { pointer, loops }: Pick<Component_CommandFlow, "pointer" | "loops">,
  commands: readonly CommandWithUid[],
): SavedPositions {
  const describe = (index: number): CommandPosition => ({
    before: uidWithoutCount(commands[index - 1]),
    next: uidWithoutCount(commands[index]),
  });
  return {
    pointer: describe(pointer),
    loops: loops.map((loop) => (typeof loop === "number" ? describe(loop) : null)),
  };
}

/**
 * Corrects the indexes of a loaded interpreter if the game's commands have changed. Saved games of the first build
 * contain only indexes; their positions are derived from the commands of that build.
 */
export function restorePositions(flow: Component_CommandFlow): void {
  const { loops } = flow;
  const commands = flow.optimizedCommands();
  const saved = flow.places ?? describePositions(flow, firstBuildCommands(String(flow.context.id)));
  flow.pointer = findPosition(commands, saved.pointer, flow.pointer);
  saved.loops.forEach((position, depth) => {
    const loop = loops[depth];
    if (position && typeof loop === "number") loops[depth] = findPosition(commands, position, loop);
  });
  flow.places = null;
}

/** Returns the commands of a document in the game's first build, or none if no command has moved since. */
function firstBuildCommands(contextId: string): CommandWithUid[] {
  const [documentUid = ""] = contextId.split("_");
  const uids = RecordManager.system?.firstCommands?.[documentUid];
  return uids?.split(" ").map((uid) => ({ uid })) ?? [];
}

/**
 * Returns the index between the commands `before` and `next`, or next to one of them if they are no longer adjacent.
 * Prefers the match closest to the old `index`; without a match, returns `index`.
 */
function findPosition(
  commands: readonly CommandWithUid[],
  { before, next }: CommandPosition,
  index: number,
): number {
  const isMatch = (uid: string | undefined, command: CommandWithUid) =>
    uid !== undefined && uid === uidWithoutCount(command);
  let found = index;
  let mostMatches = 0;
  for (let position = 0; position <= commands.length; position++) {
    const matches =
      Number(isMatch(before, commands[position - 1])) + Number(isMatch(next, commands[position]));
    const isCloser = Math.abs(position - index) < Math.abs(found - index);
    if (matches < mostMatches || (matches === mostMatches && !isCloser)) continue;
    found = position;
    mostMatches = matches;
  }
  return found;
}

/** Returns a command's uid without the number that tells identical commands apart, since that number can change. */
function uidWithoutCount(command: CommandWithUid): string | undefined {
  return command?.uid?.split("-")[0];
}
