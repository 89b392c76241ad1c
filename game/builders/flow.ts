import { type EventArguments, type EventName, eventUids } from "../names/events";
import type { NumberValue, SwitchValue, TextValue, Variable } from "../names/variables";
import { type Command, command, indentSteps, type Steps, toFlag } from "./command";

export const label = (name: string): Command => command("gs.Label", { name });

/** Continues at a label of the same command list. */
export const jump = (name: string): Command => command("gs.JumpToLabel", { name, target: "activeContext" });

/** Pauses the command list until a button or a slider jumps to a label. */
export const waitForButton = (): Command => command("gs.Idle", {});

export const waitFrames = (time: number): Command => command("gs.WaitCommand", { time });

/**
 * Delays the buttons of a question by 20 frames, also while messages are skipped. Otherwise a tap on the previous
 * screen could answer the question by accident.
 */
export const delayBeforeButtons: Command = command("gs.WaitCommand", { time: 20, isForPlayer: toFlag(true) });

const comparisons = { "=": 0, "≠": 1, ">": 2, "≥": 3, "<": 4, "≤": 5 } as const;
type Comparison = keyof typeof comparisons;

interface ConditionParams {
  readonly valueType: 0 | 1 | 2;
  readonly variable: Variable<"number" | "switch" | "text">;
  readonly operation: number;
  readonly numberValue?: NumberValue;
  readonly switchValue?: 0 | 1;
  readonly textValue?: TextValue;
}

const ifElse = (params: ConditionParams, then: Steps, otherwise?: Steps): Steps => [
  command("gs.Condition", params),
  ...indentSteps(then),
  ...(otherwise ? [command("gs.ConditionElse", {}), ...indentSteps(otherwise)] : []),
];

export const ifNumber = (
  variable: Variable<"number">,
  comparison: Comparison,
  numberValue: NumberValue,
  then: Steps,
): Steps => ifElse({ valueType: 0, variable, operation: comparisons[comparison], numberValue }, then);

export const ifSwitch = (variable: Variable<"switch">, on: boolean, then: Steps, otherwise?: Steps): Steps =>
  ifElse({ valueType: 1, variable, operation: comparisons["="], switchValue: toFlag(on) }, then, otherwise);

export const ifText = (
  variable: Variable<"text">,
  comparison: "=" | "≠",
  textValue: TextValue,
  then: Steps,
  otherwise?: Steps,
): Steps =>
  ifElse({ valueType: 2, variable, operation: comparisons[comparison], textValue }, then, otherwise);

/** Jumps to the label `name` if the text variable is empty. */
export const jumpIfEmpty = (targetVariable: Variable<"text">, name: string): Command =>
  command("gs.CheckTextVariable", { targetVariable, operation: comparisons["="], value: "", label: name });

/** Repeats the steps until `leaveLoop` runs. */
export const loop = (steps: Steps): Steps => [command("gs.LoopCommand", {}), ...indentSteps(steps)];
export const leaveLoop = (): Command => command("gs.BreakLoopCommand", {});

/** Runs a common event and waits for its end. */
export function callEvent<Name extends EventName>(event: Name, ...values: EventArguments<Name>): Command {
  return command("gs.CallCommonEvent", {
    commonEventId: eventUids[event],
    parameters: { values: values as readonly (NumberValue | TextValue | SwitchValue)[] },
  });
}

/**
 * Runs the common event whose uid is in the variable `commonEventId`. The items of the list `values` are the arguments.
 */
export const callEventFromVariable = (commonEventId: Variable<"text">, values: Variable<"list">): Command =>
  command("gs.CallCommonEvent", { commonEventId, parameters: { values: [values] } });

/** Ends a running common event at once. Its caller continues. */
export const endEvent = (event: EventName): Command =>
  command("gs.EndCommonEvent", { commonEventId: eventUids[event] });
