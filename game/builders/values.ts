/*
 * Builds the commands that set, calculate, copy and collect variable values while the game runs.
 * The functions return a `Command` and change no variable themselves, so a result exists only
 * after the engine has run the command. Private helpers hold the parameters that the number,
 * switch and text commands share, and the exported functions fix the operation. Values may be
 * literals or variables, and the text and switch helpers encode the two cases differently.
 */
import {
  gameDomain,
  type NumberValue,
  oneBasedIndex,
  type SwitchValue,
  type TextValue,
  type Variable,
  type VariableKind,
} from "../names/variables";
import { type Command, command } from "./command";

export const resetGlobalVariables = (): Command =>
  command("gs.ResetVariables", { target: 0, scope: 2, type: 0 });

/**
 * Codes of the `operation` parameter of "gs.ChangeNumberVariables". `setGlobalNumberAt` uses them
 * too.
 */
const operations = { ":=": 0, "+": 1, "-": 2, "×": 3, "÷": 4 } as const;

/**
 * Takes the operation first, so that each exported function is this one with its operation filled
 * in. For example, `subtract(score, 3)` yields `operation: 2` and `sourceValue: 3`. `source` stays
 * 0 even if the value is a variable, unlike in `changeText`.
 */
const changeNumber =
  (operation: keyof typeof operations) =>
  (targetVariable: Variable<"number">, sourceValue: NumberValue): Command =>
    command("gs.ChangeNumberVariables", {
      target: 0,
      targetVariable,
      operation: operations[operation],
      source: 0,
      sourceValue,
    });

export const setNumber = changeNumber(":=");
export const add = changeNumber("+");
export const subtract = changeNumber("-");
export const multiply = changeNumber("×");
/** Divides and rounds down. */
export const divide = changeNumber("÷");

/** Sets a global number variable by index. `targetReference` contains the index, counted from 1. */
export const setGlobalNumberAt = (targetReference: Variable<"number">, sourceValue: NumberValue): Command =>
  command("gs.ChangeNumberVariables", {
    target: 2,
    targetScope: 1,
    targetReference,
    targetReferenceDomain: gameDomain,
    operation: operations[":="],
    source: 0,
    sourceValue,
  });

const changeSwitch = (targetVariable: Variable<"switch">, value: number | Variable<"switch">): Command =>
  command("gs.ChangeBooleanVariables", { target: 0, targetVariable, value });

/**
 * Converts a boolean to 1 or 0, because `changeSwitch` takes numbers. A switch variable passes
 * through unchanged, so its value is read when the command runs.
 */
export const setSwitch = (variable: Variable<"switch">, on: SwitchValue): Command =>
  changeSwitch(variable, typeof on === "boolean" ? Number(on) : on);

/**
 * The value 2 inverts the switch, whereas 1 and 0 turn it on and off.
 */
export const toggleSwitch = (variable: Variable<"switch">): Command => changeSwitch(variable, 2);

/** Turns on a local switch by index. `targetReference` contains the index, counted from 1. */
export const turnOnLocalSwitchAt = (targetReference: Variable<"number">): Command =>
  command("gs.ChangeBooleanVariables", { target: 2, targetRangeScope: 0, targetReference, value: 1 });

/**
 * Operation 0 replaces the text and 1 appends to it. A literal goes into `textValue` with source
 * 0, a variable into `sourceVariable` with source 1; the two must change together.
 */
const changeText = (targetVariable: Variable<"text">, operation: 0 | 1, text: TextValue): Command =>
  command("gs.ChangeStringVariables", {
    target: 0,
    targetVariable,
    operation,
    ...(typeof text === "string" ? { source: 0, textValue: text } : { source: 1, sourceVariable: text }),
  });

export const setText = (variable: Variable<"text">, text: TextValue): Command =>
  changeText(variable, 0, text);
export const appendText = (variable: Variable<"text">, text: TextValue): Command =>
  changeText(variable, 1, text);

/**
 * Codes that tell the list commands which kind of value an item has. The code must fit the
 * parameter that carries the value: `numberValue` for numbers, `stringValue` for texts.
 */
const valueTypes = { number: 0, switch: 1, text: 2, list: 3 } as const;

export const clearList = (listVariable: Variable<"list">): Command =>
  command("gs.ListClear", { listVariable });

export const addNumberToList = (listVariable: Variable<"list">, numberValue: NumberValue): Command =>
  command("gs.ListAdd", { listVariable, valueType: valueTypes.number, numberValue });

export const addTextToList = (listVariable: Variable<"list">, stringValue: TextValue): Command =>
  command("gs.ListAdd", { listVariable, valueType: valueTypes.text, stringValue });

export const storeListLength = (
  listVariable: Variable<"list">,
  targetVariable: Variable<"number">,
): Command => command("gs.ListLength", { listVariable, targetVariable });

/** Copies a list item into a variable. An index outside the list leaves the variable unchanged. */
export const storeListItem = (
  listVariable: Variable<"list">,
  index: NumberValue,
  kind: "number" | "text",
  targetVariable: Variable<VariableKind>,
): Command => command("gs.ListValueAt", { listVariable, index, valueType: valueTypes[kind], targetVariable });

export const joinList = (listVariable: Variable<"list">, targetVariable: Variable<"text">): Command =>
  command("gs.ListJoin", { listVariable, order: 0, separator: "", targetVariable });

/**
 * Passes the target list under two parameter names, `listVariable` and `targetVariable`.
 */
export const splitText = (
  textVariable: Variable<"text">,
  separator: string,
  targetVariable: Variable<"list">,
): Command =>
  command("gs.ListFromText", { listVariable: targetVariable, textVariable, separator, targetVariable });

/**
 * Returns the text code for the value of a local text variable. Only texts of the same scene or common event can use
 * the code.
 */
export const localTextCode = (variable: Variable<"text">): string => `{LT:${oneBasedIndex(variable)}}`;
