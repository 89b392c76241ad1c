import type { CharacterParams } from "../../runtime/characterParams";
import type { CharacterParameter } from "../../runtime/records";
import type { VariableReference } from "../../runtime/VariableStore";
import { GameManager } from "../../services";
import type { Command, Flag } from "../Command";
import type { Value } from "../Component_CommandValues";

const NUMBER = 0;
const SWITCH = 1;
const TEXT = 2;

interface ParameterParams {
  characterId: Value<string>;
  param?: { name: string; type: number } | null;
  /** 0 number, 1 switch, 2 text. */
  valueType: number;
}

interface SetParameterParams extends ParameterParams {
  numberValue?: Value<number>;
  switchValue?: Value<Flag>;
  textValue?: Value<string>;
}

type Values = CharacterParams[string];
type ParameterValue = CharacterParameter["value"] | undefined;

/** Returns the parameters of the command's character, or `undefined` for an unknown character. */
function findCharacterValues({ interpreter, params }: Command<ParameterParams>): Values {
  const id = interpreter.stringValueOf(params.characterId);
  return Object.hasOwn(GameManager.characterParams, id) ? GameManager.characterParams[id] : undefined;
}

/** Sets a parameter of a character, converted to the parameter's type. */
function commandCharacterSetParameter(this: Command<SetParameterParams>): void {
  const { interpreter, params } = this;
  const values = findCharacterValues(this);
  if (!values || !params.param) return;
  const { name, type } = params.param;
  const given: Record<number, ParameterValue> = {
    [NUMBER]: interpreter.numberValueOf(params.numberValue),
    [SWITCH]: interpreter.booleanValueOf(params.switchValue),
    [TEXT]: interpreter.stringValueOf(params.textValue),
  };
  values[name] = convertValue(given[params.valueType], type);
}

/** Copies a parameter of a character to a variable, converted to `valueType`. */
function commandCharacterGetParameter(
  this: Command<ParameterParams & { targetVariable: VariableReference }>,
): void {
  const { interpreter, params } = this;
  const { param, valueType, targetVariable } = params;
  const values = findCharacterValues(this);
  if (!values || !param) return;
  const stored = values[param.name];
  // First turn a switch's stored 0 or 1 into a boolean, so that its text is "ON" or "OFF".
  const value = convertValue(param.type === SWITCH ? convertValue(stored, SWITCH) : stored, valueType);
  if (valueType === NUMBER) interpreter.setNumberValueTo(targetVariable, value as number);
  if (valueType === SWITCH) interpreter.setBooleanValueTo(targetVariable, value as boolean);
  if (valueType === TEXT) interpreter.setStringValueTo(targetVariable, value as string);
}

/** Converts a value to another type. As a number, a text becomes its length; as a switch, "ON" becomes true. */
function convertValue(value: ParameterValue, type: number): CharacterParameter["value"] {
  if (type === NUMBER) return typeof value === "string" ? value.length : Number(value ?? 0);
  if (type === SWITCH) return typeof value === "string" ? value === "ON" : Number(value ?? 0) > 0;
  if (typeof value === "boolean") return value ? "ON" : "OFF";
  return String(value ?? "");
}

export const characterParameterCommands = {
  "vn.CharacterSetParameter": commandCharacterSetParameter,
  "vn.CharacterGetParameter": commandCharacterGetParameter,
};
