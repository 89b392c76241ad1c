import type { GraphicReference } from "../../runtime/records";
import { isVariableReference } from "../../runtime/VariableStore";
import type { Component_CommandValues, Value } from "../Component_CommandValues";

/** A picture by its reference, its name, or a variable that holds the name. */
export type GraphicParam = GraphicReference | Value<string> | null;

/** The name of a picture; empty for none. */
export function graphicName(interpreter: Component_CommandValues, graphic?: GraphicParam): string {
  if (typeof graphic === "string" || isVariableReference(graphic)) return interpreter.stringValueOf(graphic);
  return graphic?.name ?? "";
}
