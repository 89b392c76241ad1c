import type { GraphicReference } from "../../runtime/records";
import { isVariableReference } from "../../runtime/VariableStore";
import type { Component_CommandValues, Value } from "../Component_CommandValues";

/** An image, given by a reference, a name or a variable that holds the name. */
export type GraphicParam = GraphicReference | Value<string> | null;

/** Returns the name of an image, or an empty string if there is none. */
export function graphicName(interpreter: Component_CommandValues, graphic?: GraphicParam): string {
  if (typeof graphic === "string" || isVariableReference(graphic)) return interpreter.stringValueOf(graphic);
  return graphic?.name ?? "";
}
