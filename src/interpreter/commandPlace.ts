import type { StoredCommand } from "../runtime/documents";
import { RecordManager } from "../services";
import type { Component_CommandFlow } from "./Component_CommandFlow";

/** A place in a list of commands, told by its neighbours. At either end of the list one of them is missing. */
interface CommandPlace {
  before?: string;
  next?: string;
}

/** Where a saved interpreter stands, and the loops that are open there, for a list that has changed meanwhile. */
export interface SavedPlaces {
  pointer: CommandPlace;
  loops: (CommandPlace | null)[];
}

type Listed = Pick<StoredCommand, "uid"> | undefined;

export function describePlaces(
  { pointer, loops }: Pick<Component_CommandFlow, "pointer" | "loops">,
  commands: readonly Listed[],
): SavedPlaces {
  const describe = (index: number): CommandPlace => ({
    before: wordsOf(commands[index - 1]),
    next: wordsOf(commands[index]),
  });
  return {
    pointer: describe(pointer),
    loops: loops.map((loop) => (typeof loop === "number" ? describe(loop) : null)),
  };
}

/** Lets a loaded interpreter go on where its lines are now. Games of the first build know only their numbers. */
export function returnToPlaces(flow: Component_CommandFlow): void {
  const { loops } = flow;
  const commands = flow.optimizeCommands();
  const places = flow.places ?? describePlaces(flow, firstCommands(String(flow.context.id)));
  flow.pointer = findPlace(commands, places.pointer, flow.pointer);
  places.loops.forEach((place, depth) => {
    const loop = loops[depth];
    if (place && typeof loop === "number") loops[depth] = findPlace(commands, place, loop);
  });
  flow.places = null;
}

/** What stood in a list in the game's first build, if something has moved since. */
function firstCommands(contextId: string): Listed[] {
  const [document = ""] = contextId.split("_");
  const uids = RecordManager.system?.firstCommands?.[document];
  return uids?.split(" ").map((uid) => ({ uid })) ?? [];
}

/**
 * The place where both neighbours stand, else one of them. Of several it is the nearest to where it was; when nothing
 * is left of it, the number counts.
 */
function findPlace(commands: readonly Listed[], { before, next }: CommandPlace, index: number): number {
  const isKept = (uid: string | undefined, command: Listed) => uid !== undefined && uid === wordsOf(command);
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
function wordsOf(command: Listed): string | undefined {
  return command?.uid?.split("-")[0];
}
