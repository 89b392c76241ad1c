import { CommandFieldFlags } from "../engine/platform/enumerations";
import type { StoredCommand } from "../runtime/documents";
import type { Component_CommandInterpreter } from "./Component_CommandInterpreter";

/** Switches stand in documents as 0 and 1. */
export type Flag = boolean | number;

/** Flags by field path, such as "duration" or "easing.type". */
export type FieldFlags = Record<string, number | undefined>;

/** A stored command while it runs, the receiver of its handler. `params` belongs to the document: it is only read. */
export interface Command<Params = object> extends Omit<StoredCommand, "params"> {
  params: Params;
  interpreter: Component_CommandInterpreter;
  /** Given by the interpreter; a command that nobody knows has none. */
  execute?: CommandHandler;
}

/**
 * Commands in order. Blocks are not nested: `indent` tells how deep a command stands. `optimized` marks a list that is
 * ready to run, and so is not rewritten.
 */
export type CommandList = StoredCommand[] & { optimized?: boolean };

/** Carries a command out at once and never blocks: to wait, it asks its interpreter to. */
export type CommandHandler = (this: Command<never>) => void;

/** Whether a command leaves a field to the game's defaults, or to what the object has, and not to its own value. */
export function isLocked(params: { fieldFlags?: FieldFlags }, path: string): boolean {
  return CommandFieldFlags.isLocked(params.fieldFlags?.[path]);
}
