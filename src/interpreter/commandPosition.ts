import type { StoredCommand } from "../runtime/documents";
import { RecordManager } from "../services";
import type { Component_CommandFlow } from "./Component_CommandFlow";

/** A place in a list of commands, told by its neighbours. At either end of the list one of them is missing. */
interface CommandPosition {
  before?: string;
  next?: string;
}

/** Where a saved interpreter stands, and the loops that are open there, for a list that has changed meanwhile. */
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

/** Lets a loaded interpreter go on where its lines are now. Games of the first build know only their numbers. */
export function restorePositions(flow: Component_CommandFlow): void {
  const { loops } = flow;
  const commands = flow.optimizedCommands();
  const places = flow.places ?? describePositions(flow, firstBuildCommands(String(flow.context.id)));
  flow.pointer = findPosition(commands, places.pointer, flow.pointer);
  places.loops.forEach((place, depth) => {
    const loop = loops[depth];
    if (place && typeof loop === "number") loops[depth] = findPosition(commands, place, loop);
  });
  flow.places = null;
}

/** What stood in a list in the game's first build, if something has moved since. */
function firstBuildCommands(contextId: string): CommandWithUid[] {
  const [document = ""] = contextId.split("_");
  const uids = RecordManager.system?.firstCommands?.[document];
  return uids?.split(" ").map((uid) => ({ uid })) ?? [];
}

/**
 * The place where both neighbours stand, else one of them. Of several it is the nearest to where it was; when nothing
 * is left of it, the number counts.
 */
function findPosition(
  commands: readonly CommandWithUid[],
  { before, next }: CommandPosition,
  index: number,
): number {
  const isKept = (uid: string | undefined, command: CommandWithUid) =>
    uid !== undefined && uid === uidWithoutCount(command);
  let found = index;
  let mostKept = 0;
  for (let place = 0; place <= commands.length; place++) {
    const kept = Number(isKept(before, commands[place - 1])) + Number(isKept(next, commands[place]));
    const isNearer = Math.abs(place - index) < Math.abs(found - index);
    if (kept < mostKept || (kept === mostKept && !isNearer)) continue;
    found = place;
    mostKept = kept;
  }
  return found;
}

/** A uid without the count that tells equal commands apart: that changes with every new one among them. */
function uidWithoutCount(command: CommandWithUid): string | undefined {
  return command?.uid?.split("-")[0];
}
