import { RecordManager } from "../services";
import { type ResourceVisitor, visitCommandResources } from "./commandResources";
import type { StoredCommand } from "./documents";

export type Commands = StoredCommand[] | null | undefined;

/** Callbacks of `walkCommands`. Without `commandsOfScene`, the commands of called scenes are not visited. */
interface CommandVisitor extends Omit<ResourceVisitor, "visitScene" | "visitCommonEvent"> {
  commandsOfScene?(uid: string): Commands;
}

/**
 * Visits the resources of `commands`, then those of the scenes and common events that are called, directly or
 * indirectly. Each id of a scene or event is visited once.
 */
export function walkCommands(commands: Commands, { commandsOfScene, ...callbacks }: CommandVisitor): void {
  const visited = new Set<string>();
  const lists = [commands];
  const addList = (id: unknown, commandsOf?: (id: string) => Commands): void => {
    // Skip an id from a variable: it is known only when the command runs.
    if (typeof id !== "string" || id === "" || visited.has(id)) return;
    visited.add(id);
    lists.push(commandsOf?.(id));
  };
  const visitor: ResourceVisitor = {
    ...callbacks,
    visitScene: (uid) => addList(uid, commandsOfScene),
    // Common events are called by id or by index.
    visitCommonEvent: (id) =>
      addList(
        typeof id === "number" ? String(id) : id,
        (event) => RecordManager.commonEvents[event]?.commands,
      ),
  };
  for (const list of lists) {
    for (const { id, params = {} } of list ?? []) visitCommandResources(id, params, visitor);
  }
}
