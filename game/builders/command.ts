import type { CommandId } from "../../src/interpreter/commands/commandTable";

export const scriptLine: unique symbol = Symbol("line");

/** Line of a story script that a command was compiled from. */
export interface ScriptLine {
  /** File and line number, for error messages. */
  readonly position: string;
  readonly text: string;
}

/** One step of a scene or a common event, in the format of the interpreter. */
export interface Command<Params extends object = object> {
  readonly id: string;
  readonly params: Params;
  /** Nesting depth: the number of conditions and loops around the command. */
  readonly indent: number;
  /** Id within the command list. `withUids` adds the ids when all commands are known. */
  readonly uid?: string;
  /** Line of the story script, for error messages of the build only. */
  readonly [scriptLine]?: ScriptLine;
}

/** Commands in the order in which they run, optionally grouped in nested lists. */
export type Steps = readonly (Command | Steps)[];

export function command<Params extends object>(id: CommandId, params: Params): Command<Params> {
  return { id, params, indent: 0 };
}

export function flatten(steps: Steps): Command[] {
  return steps.flatMap((step) => ("id" in step ? [step] : flatten(step)));
}

/** Indents the steps by one level, as the body of a condition or a loop. */
export function indentSteps(steps: Steps): Command[] {
  return flatten(steps).map((step) => ({ ...step, indent: step.indent + 1 }));
}

/** Converts a boolean to 0 or 1, as most commands store it. */
export const toFlag = (on: boolean): 0 | 1 => (on ? 1 : 0);

/**
 * Returns `fieldFlags` that make a command ignore its own values for `fields`. The command usually takes the game's
 * defaults instead or, if it changes settings, keeps the current values. Skips `false` arguments.
 */
export function lockFields<Field extends string>(...fields: (Field | false)[]): Record<Field, 1> {
  return Object.fromEntries(fields.filter(Boolean).map((field) => [field, 1])) as Record<Field, 1>;
}

/** Locks all `fields` that `settings` does not contain, so that these fields keep their current values. */
export const lockAllExcept = (settings: object, fields: readonly string[]): Record<string, 1> =>
  lockFields(...fields.filter((field) => !(field in settings)));
