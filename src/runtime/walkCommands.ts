import { RecordManager } from "../services";
import { type CommandWalk, walkCommandResources } from "./commandResources";
import type { StoredCommand } from "./documents";

export type Commands = StoredCommand[] | null | undefined;

/** What is done with the things that commands name; what is left out is passed over. */
interface CommandVisitor extends Omit<CommandWalk, "followScene" | "followCommonEvent"> {
  commandsOfScene?(uid: string): Commands;
}

/** Looks through commands, and after them through those of everything that they call, each once. */
export function walkCommands(commands: Commands, { commandsOfScene, ...wishes }: CommandVisitor): void {
  const visited = new Set<string>();
  const lists = [commands];
  const follow = (id: unknown, find?: (id: string) => Commands): void => {
    // An id that a variable gives is known only when the command runs.
    if (typeof id !== "string" || id === "" || visited.has(id)) return;
    visited.add(id);
    lists.push(find?.(id));
  };
  const walk: CommandWalk = {
    ...wishes,
    followScene: (uid) => follow(uid, commandsOfScene),
    // By its id or its place.
    followCommonEvent: (id) =>
      follow(
        typeof id === "number" ? String(id) : id,
        (event) => RecordManager.commonEvents[event]?.commands,
      ),
  };
  for (const list of lists) {
    for (const { id, params = {} } of list ?? []) walkCommandResources(id, params, walk);
  }
}
