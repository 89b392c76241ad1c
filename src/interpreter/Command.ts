import { CommandFieldFlags } from "../engine/platform/enumerations";
import type { StoredCommand } from "../runtime/documents";
import type { Component_CommandInterpreter } from "./Component_CommandInterpreter";

/** A boolean parameter, which the game's documents usually store as 0 or 1. */
export type Flag = boolean | number;

/** Lock flags of a command's fields, by path such as "easing.type". Commands ignore the value of a locked field. */
export type FieldFlags = Record<string, number | undefined>;

/**
 * A command at run time, passed to its handler as `this`. Handlers must not change `params`, which belong to the game's
 * document.
 */
export interface Command<Params = object> extends Omit<StoredCommand, "params"> {
  params: Params;
  interpreter: Component_CommandInterpreter;
  /** Handler of the command, set before the first run; undefined for an unknown id. */
  execute?: CommandHandler;
}

/**
 * Flat list of commands. A command's `indent` is its block depth. `optimized` marks a list that `DataOptimizer` has
 * rewritten.
 */
export type CommandList = StoredCommand[] & { optimized?: boolean };

/** Runs a command and returns immediately. A command that takes time pauses its interpreter. */
export type CommandHandler = (this: Command<never>) => void;

/**
 * Whether a command's field is locked. Instead of a locked field, a command uses a default or the object's current
 * value.
 */
export function isLocked(params: { fieldFlags?: FieldFlags }, path: string): boolean {
  return Boolean(CommandFieldFlags.isLocked(params.fieldFlags?.[path]));
}
