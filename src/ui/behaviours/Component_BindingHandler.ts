import { type PropertyAccess, resolvePropertyPath } from "../../runtime/propertyPath";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { Component_Handler, type HandlerRecord } from "./Component_Handler";

/**
 * Copies the value at the property path `sourceField` to the path `targetField`. Adds `offset`, then limits the value
 * to `min` and `max`.
 */
export interface Binding extends HandlerRecord {
  sourceField?: string;
  targetField?: string;
  offset?: number;
  max?: number;
  min?: number;
}

/** Runs a control's bindings at each update, if their events fire and their conditions are true. */
export class Component_BindingHandler extends Component_Handler {
  /** Runs a binding for any object, even if the object has no binding handler. */
  static executeBinding(sender: object, binding: Binding): void {
    const handler = new Component_BindingHandler();
    handler.object = sender as Object_UIElement;
    handler.executeBinding(binding);
  }

  /**
   * If `value` is a text, returns the object's value at this property path, or 0 if the path is invalid. Otherwise,
   * returns `value`.
   */
  static fieldValue(object: unknown, value: unknown): unknown {
    if (typeof value !== "string") return value;
    const property = resolvePropertyPath(value);
    return property ? property.get(object) : 0;
  }

  /** Returns a getter and a setter for a property path of any object, or null for an invalid path. */
  static resolveFieldPath(_object: unknown, path: string | null | undefined): PropertyAccess | null {
    return resolvePropertyPath(path);
  }

  override update(): void {
    for (const binding of this.object.bindings ?? []) this.executeBinding(binding);
  }

  executeBinding(binding: Binding): void {
    if (!this.checkObject(binding)) return;
    const target = resolvePropertyPath(binding.targetField);
    if (!target) return;
    const source = resolvePropertyPath(binding.sourceField);
    target.set(this.object, source ? adjust(source.get(this.object), binding) : undefined);
  }

  fieldValue(value: unknown): unknown {
    return Component_BindingHandler.fieldValue(this.object, value);
  }

  resolveFieldPath(path: string | null | undefined): PropertyAccess | null {
    return resolvePropertyPath(path);
  }
}

function adjust(value: unknown, { offset, max, min }: Binding): unknown {
  if (offset === undefined && max === undefined && min === undefined) return value;
  let number = Number(value) + (offset ?? 0);
  if (max !== undefined) number = Math.min(max, number);
  if (min !== undefined) number = Math.max(min, number);
  return number;
}
