import type { LocalizableText } from "../../runtime/documents";
import { activePreview } from "../../runtime/parameters";
import { lcs } from "../../runtime/texts";
import type { VariableReference } from "../../runtime/VariableStore";
import type { Command, Flag } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";

/**
 * Parameters of a jump. `labelIndex` is the index of the target label, or missing if the command list has no such
 * label.
 */
interface JumpParams {
  labelIndex?: number;
}

/** Handler of commands without an effect, such as labels and comments. */
function doNothing(this: Command): void {}

function commandJumpToLabel(
  this: Command<JumpParams & { name: Value<string>; target?: string | number }>,
): void {
  const { interpreter, params } = this;
  if (params.labelIndex !== undefined) {
    interpreter.jumpTo(params.labelIndex);
    return;
  }
  const jumping = params.target === "activeScene" ? interpreter.scene.interpreter : interpreter;
  jumping.jumpToLabel(interpreter.stringValueOf(params.name));
}

interface ConditionParams {
  /** 0 compares numbers, 1 switches, 2 texts. */
  valueType: number;
  variable: VariableReference;
  operation: number;
  numberValue?: Value<number>;
  switchValue?: Value<Flag>;
  textValue?: Value<string> | LocalizableText;
}

/** Enters the following block if the condition is true. */
function commandCondition(this: Command<ConditionParams>): void {
  const { interpreter, params, indent } = this;
  interpreter.conditions[indent] = isConditionMet(interpreter, params);
  if (interpreter.conditions[indent]) interpreter.indent++;
}

function isConditionMet(interpreter: Component_CommandInterpreter, params: ConditionParams): boolean {
  const { variable, operation } = params;
  switch (params.valueType) {
    case 0:
      return interpreter.compare(
        interpreter.numberValueOf(variable),
        interpreter.numberValueOf(params.numberValue),
        operation,
      );
    case 1:
      return interpreter.compare(
        interpreter.booleanValueOf(variable),
        interpreter.booleanValueOf(params.switchValue),
        operation,
      );
    case 2:
      return interpreter.compare(
        translatedTextOf(interpreter, variable),
        translatedTextOf(interpreter, params.textValue),
        operation,
      );
    default:
      return false;
  }
}

function translatedTextOf(
  interpreter: Component_CommandInterpreter,
  value: ConditionParams["textValue"],
): string {
  return String(lcs(interpreter.stringValueOf(value as Value<string>)));
}

function commandConditionElseIf(this: Command<ConditionParams>): void {
  if (!this.interpreter.conditions[this.indent]) commandCondition.call(this);
}

function commandConditionElse(this: Command): void {
  if (!this.interpreter.conditions[this.indent]) this.interpreter.indent++;
}

interface CheckParams<T> extends JumpParams {
  targetVariable: VariableReference;
  value: Value<T>;
  operation: number;
}

/** Jumps to a label if a comparison of two numbers is true. */
function commandCheckNumberVariable(this: Command<CheckParams<number>>): void {
  const { interpreter, params } = this;
  const number = interpreter.numberValueOf(params.targetVariable);
  jumpIf(interpreter.compare(number, interpreter.numberValueOf(params.value), params.operation), this);
}

/** Jumps to a label if a comparison of two texts is true. "Greater" and "less" compare the lengths of the texts. */
function commandCheckTextVariable(this: Command<CheckParams<string>>): void {
  const { interpreter, params } = this;
  const text = interpreter.stringValueOf(params.targetVariable);
  const other = interpreter.stringValueOf(params.value);
  const isMet =
    params.operation <= 1
      ? interpreter.compare(text, other, params.operation)
      : interpreter.compare(text.length, other.length, params.operation);
  jumpIf(isMet, this);
}

/** Jumps to a label if a switch has the given value. */
function commandCheckSwitch(this: Command<CheckParams<Flag>>): void {
  const { interpreter, params } = this;
  jumpIf(
    interpreter.booleanValueOf(params.targetVariable) === interpreter.booleanValueOf(params.value),
    this,
  );
}

function jumpIf(isMet: boolean, { interpreter, params }: Command<JumpParams>): void {
  if (isMet && params.labelIndex !== undefined) interpreter.jumpTo(params.labelIndex);
}

/** Starts a loop over the following block. */
function commandLoop(this: Command): void {
  const { interpreter, indent } = this;
  interpreter.loops[indent] = interpreter.pointer;
  interpreter.indent++;
}

/** Leaves the innermost open loop. */
function commandBreakLoop(this: Command): void {
  const { interpreter } = this;
  let depth = this.indent;
  while (depth > 0 && typeof interpreter.loops[depth] !== "number") depth--;
  interpreter.loops[depth] = null;
  interpreter.indent = depth;
}

function commandWait(this: Command<{ time: Value<number>; isForPlayer?: Flag }>): void {
  const { interpreter, params } = this;
  const frames = interpreter.durationValueOf(params.time);
  if (frames <= 0 || activePreview()) return;
  if (params.isForPlayer) interpreter.waitFullTime(frames);
  else interpreter.wait(frames);
}

/** Pauses the commands, usually until a button, a timer or a link jumps to a label. */
function commandIdle(this: Command): void {
  const { interpreter } = this;
  if (!interpreter.isSkippingPreview()) interpreter.idle();
}

export const flowCommands = {
  "gs.Comment": doNothing,
  "gs.EmptyCommand": doNothing,
  "gs.Label": doNothing,
  "gs.JumpToLabel": commandJumpToLabel,
  "gs.Condition": commandCondition,
  "gs.ConditionElseIf": commandConditionElseIf,
  "gs.ConditionElse": commandConditionElse,
  "gs.CheckNumberVariable": commandCheckNumberVariable,
  "gs.CheckTextVariable": commandCheckTextVariable,
  "gs.CheckSwitch": commandCheckSwitch,
  "gs.LoopCommand": commandLoop,
  "gs.BreakLoopCommand": commandBreakLoop,
  "gs.WaitCommand": commandWait,
  "gs.Idle": commandIdle,
};
