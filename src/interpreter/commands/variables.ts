import type { LocalizableText } from "../../runtime/documents";
import { lcs } from "../../runtime/texts";
import type { VariableContext, VariableReference } from "../../runtime/VariableStore";
import type { IndexRange } from "../../runtime/variablesByDomain";
import { GameManager } from "../../services";
import type { Command, Flag } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Component_CommandValues, Value } from "../Component_CommandValues";

/** Variables that a command changes. Variable numbers start at 1, and a range includes both ends. */
interface Targets {
  /** 0: `targetVariable`. 1: a range of variables. 2: the variable whose number is in `targetReference`. */
  target: number;
  targetVariable: VariableReference;
  targetReference?: Value<number>;
  targetReferenceDomain?: string;
}

function* targetVariables(
  interpreter: Component_CommandValues,
  { target, targetVariable, targetReference, targetReferenceDomain }: Targets,
  scope: number | undefined,
  range: Partial<IndexRange> | undefined,
): Generator<VariableReference> {
  if (target === 0) {
    yield targetVariable;
  } else if (target === 1) {
    const { start = 0, end = 0 } = range ?? {};
    for (let number = Math.min(start, end); number <= Math.max(start, end); number++)
      yield { scope, index: number - 1 };
  } else if (target === 2) {
    yield { scope, index: interpreter.numberValueOf(targetReference) - 1, domain: targetReferenceDomain };
  }
}

export interface ChangeNumberParams extends Targets {
  /** 0: `sourceValue`. 1: a random number. 2: the variable whose number is in `sourceReference`. */
  source: number;
  sourceValue?: Value<number>;
  sourceRandom?: { start: Value<number>; end: Value<number> };
  sourceScope?: number;
  sourceReference?: Value<number>;
  sourceReferenceDomain?: string;
  targetScope?: number;
  targetRange?: IndexRange;
  operation: number;
}

/**
 * Calculations by `operation`: set, add, subtract, multiply, divide, modulo. The result of modulo has the sign of
 * `value`.
 */
const calculations: readonly ((value: number, operand: number) => number)[] = [
  (_value, operand) => operand,
  (value, operand) => value + operand,
  (value, operand) => value - operand,
  (value, operand) => value * operand,
  (value, operand) => value / operand,
  (value, operand) => value % operand,
];
const DIVISION = 4;
const REMAINDER = 5;

const unrounded = (value: number): number => value;
const roundings: readonly ((value: number) => number)[] = [unrounded, Math.round, Math.ceil, Math.floor];

/** Changes number variables. The result of a division is rounded down. */
function commandChangeNumberVariables(this: Command<ChangeNumberParams>): void {
  const { interpreter, params } = this;
  changeNumbers(interpreter, params, params.operation === DIVISION ? Math.floor : unrounded);
}

function commandChangeDecimalVariables(this: Command<ChangeNumberParams & { roundMethod: number }>): void {
  this.interpreter.changeDecimalVariables(this.params, this.params.roundMethod);
}

/** Changes number variables and rounds the results by `roundMethod`. The result of modulo is not rounded. */
export function changeDecimalVariables(
  interpreter: Component_CommandValues,
  params: ChangeNumberParams,
  roundMethod: number,
): void {
  const round = params.operation === REMAINDER ? unrounded : roundings[roundMethod];
  changeNumbers(interpreter, params, round ?? unrounded);
}

function changeNumbers(
  interpreter: Component_CommandValues,
  params: ChangeNumberParams,
  round: (value: number) => number,
): void {
  const calculate = calculations[params.operation];
  if (!calculate) return;
  const operand = operandOf(interpreter, params);
  for (const variable of targetVariables(interpreter, params, params.targetScope, params.targetRange)) {
    const result = round(calculate(interpreter.numberValueOf(variable), operand));
    // Store 0 as the result of a division by 0, since saved games cannot contain infinite numbers or NaN.
    interpreter.setNumberValueTo(variable, Number.isFinite(result) ? result : 0);
  }
}

function operandOf(interpreter: Component_CommandValues, params: ChangeNumberParams): number {
  switch (params.source) {
    case 0:
      return interpreter.numberValueOf(params.sourceValue);
    case 1: {
      const start = interpreter.numberValueOf(params.sourceRandom?.start);
      const end = interpreter.numberValueOf(params.sourceRandom?.end);
      return Math.floor(start + Math.random() * (end - start + 1));
    }
    case 2: {
      const { sourceScope: scope, sourceReference, sourceReferenceDomain: domain } = params;
      return interpreter.numberValueOf({
        scope,
        index: interpreter.numberValueOf(sourceReference) - 1,
        domain,
      });
    }
    default:
      return 0;
  }
}

interface RangeTargets extends Targets {
  targetRangeScope?: number;
  rangeStart?: number;
  rangeEnd?: number;
}

const rangeTargetVariables = (interpreter: Component_CommandInterpreter, params: RangeTargets) =>
  targetVariables(interpreter, params, params.targetRangeScope, {
    start: params.rangeStart,
    end: params.rangeEnd,
  });

const TOGGLE = 2;

function commandChangeBooleanVariables(this: Command<RangeTargets & { value: Value<Flag> }>): void {
  const { interpreter, params } = this;
  const isOn = interpreter.booleanValueOf(params.value);
  for (const variable of rangeTargetVariables(interpreter, params)) {
    interpreter.setBooleanValueTo(
      variable,
      params.value === TOGGLE ? !interpreter.booleanValueOf(variable) : isOn,
    );
  }
}

interface ChangeStringParams extends RangeTargets {
  /** 1: `sourceVariable` is used. Any other value: `textValue` is used. */
  source?: number;
  textValue?: LocalizableText | string;
  sourceVariable?: VariableReference;
  /** 0: set. 1: append. 2: convert to upper case. 3: convert to lower case. */
  operation: number;
}

const textOperations: readonly ((text: string, operand: string) => string)[] = [
  (_text, operand) => operand,
  (text, operand) => text + operand,
  (text) => text.toUpperCase(),
  (text) => text.toLowerCase(),
];

/** Changes text variables. A text in several languages is stored in the current language. */
function commandChangeStringVariables(this: Command<ChangeStringParams>): void {
  const { interpreter, params } = this;
  const change = textOperations[params.operation];
  if (!change) return;
  const source = params.source === 1 ? params.sourceVariable : lcs(params.textValue);
  const operand = String(interpreter.stringValueOf(source as Value<string>));
  for (const variable of rangeTargetVariables(interpreter, params)) {
    interpreter.setStringValueTo(variable, change(interpreter.stringValueOf(variable), operand));
  }
}

interface ResetParams {
  /** 1: reset the variables in `range`. Any other value: reset all variables. */
  target: number;
  range: IndexRange;
  /** 0: local variables of `scene`. 1: all local variables. 2: global variables. 3: persistent variables. */
  scope: number;
  scene?: { uid: string } | null;
  /** 0: all types. 1: switches. 2: numbers. 3: texts. 4: lists. */
  type: number;
}

function commandResetVariables(this: Command<ResetParams>): void {
  const { target, scope, scene, type } = this.params;
  const range = target === 1 ? this.params.range : null;
  const { variableStore } = GameManager;
  if (scope === 0 && scene)
    variableStore.clearLocalVariables({ id: scene.uid } satisfies VariableContext, type, range);
  if (scope === 1) variableStore.clearLocalVariables(null, type, range);
  if (scope === 2) variableStore.clearGlobalVariables(type, range);
  if (scope === 3) {
    variableStore.clearPersistentVariables(type, range);
    GameManager.saveGlobalData();
  }
}

function commandChangeVariableDomain(this: Command<{ domain: Value<string> }>): void {
  const domain = this.interpreter.stringValueOf(this.params.domain);
  GameManager.variableStore.changeDomain(domain);
}

export const variableCommands = {
  "gs.ChangeNumberVariables": commandChangeNumberVariables,
  "gs.ChangeDecimalVariables": commandChangeDecimalVariables,
  "gs.ChangeBooleanVariables": commandChangeBooleanVariables,
  "gs.ChangeStringVariables": commandChangeStringVariables,
  "gs.ResetVariables": commandResetVariables,
  "gs.ChangeVariableDomain": commandChangeVariableDomain,
};
