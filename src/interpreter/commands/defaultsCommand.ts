import type { ObjectDefaults } from "../../runtime/objectDefaults";
import { isVariableReference } from "../../runtime/VariableStore";
import { GameManager } from "../../services";
import { type Command, type FieldFlags, isLocked } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";
import { objectCommand } from "./objectCommand";

interface DefaultsParams {
  fieldFlags?: FieldFlags;
}

/** Fields of the game's defaults that commands cannot change, by kind of object. */
const unchangeableFields: { [Kind in keyof ObjectDefaults]?: (keyof ObjectDefaults[Kind])[] } = {
  background: ["motionBlur"],
  character: ["changeAnimation", "changeEasing"],
  text: ["positionOrigin"],
};

/** Creates the handler of a command that sets the game's defaults for pictures, texts or another kind of object. */
export function defaultsCommand(
  kind: keyof ObjectDefaults,
  { notifies = false } = {},
): (this: Command<DefaultsParams>) => void {
  const fixed: string[] = unchangeableFields[kind] ?? [];
  const change = (interpreter: Component_CommandInterpreter, defaults: object, params: DefaultsParams) => {
    const fields = Object.keys(defaults).filter((field) => !fixed.includes(field));
    changeDefaults(interpreter, defaults, fields, params);
  };
  return objectCommand(() => GameManager.defaults[kind], change, { notifies });
}

/** Copies the command's fields to the defaults. Missing and locked fields leave their defaults unchanged. */
function changeDefaults(
  interpreter: Component_CommandInterpreter,
  defaults: object,
  fields: string[],
  params: DefaultsParams,
): void {
  const given = params as Record<string, unknown>;
  for (const field of fields) {
    const value = given[field] ?? null;
    if (value === null || isLocked(params, lockFlagPath(field))) continue;
    Object.assign(defaults, { [field]: resolveFieldValue(interpreter, field, value) });
  }
}

/** Returns the path of a field's lock flag, such as "zOrder" or "appearEasing.type". */
function lockFlagPath(field: string): string {
  if (field === "motionBlur") return "motionBlur.enabled";
  return /(easing|animation)$/i.test(field) ? `${field}.type` : field;
}

function resolveFieldValue(
  interpreter: Component_CommandInterpreter,
  field: string,
  value: unknown,
): unknown {
  if (/duration$/i.test(field)) return interpreter.durationValueOf(value as Value<number>);
  return isVariableReference(value) ? interpreter.numberValueOf(value) : value;
}
