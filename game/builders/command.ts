export const scriptLine: unique symbol = Symbol("line");

/** A line of a scene's script. */
export interface ScriptLine {
  /** File and number. */
  readonly position: string;
  readonly text: string;
}

/** One step of a scene or an event, as the interpreter reads it. `indent` counts the blocks around it. */
export interface Command<Params extends object = object> {
  readonly id: string;
  readonly params: Params;
  readonly indent: number;
  /** Given once the command has its place in a document. */
  readonly uid?: string;
  /** The line that it was written in. For the build, which tells it; it is not written into documents. */
  readonly [scriptLine]?: ScriptLine;
}

/** Commands in order. Words that stand for several commands give a list, which may be nested. */
export type Steps = readonly (Command | Steps)[];

export function command<Params extends object>(id: string, params: Params): Command<Params> {
  return { id, params, indent: 0 };
}

export function flatten(steps: Steps): Command[] {
  return steps.flatMap((step) => ("id" in step ? [step] : flatten(step)));
}

/** The steps as the body of a condition or a loop. */
export function indentSteps(steps: Steps): Command[] {
  return flatten(steps).map((step) => ({ ...step, indent: step.indent + 1 }));
}

/** Switches stand in the data as 0 and 1. */
export const toFlag = (on: boolean): 0 | 1 => (on ? 1 : 0);

/**
 * Marks fields whose written value does not count: the game's defaults do, or the value that the object has. What stands
 * behind a condition that is not met is left out.
 */
export function lockFields<Field extends string>(...fields: (Field | false)[]): Record<Field, 1> {
  return Object.fromEntries(fields.filter(Boolean).map((field) => [field, 1])) as Record<Field, 1>;
}

/** Marks all fields of a kind of settings but those that are given, so that the others stay as they were. */
export const lockAllExcept = (given: object, fields: readonly string[]): Record<string, 1> =>
  lockFields(...fields.filter((field) => !(field in given)));
