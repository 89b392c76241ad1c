import { Formula } from "./Formula";

/**
 * Returns the value of a control's property. If `value` is a formula, runs the formula for `object` and returns its
 * result. A formula without a result counts as 0.
 */
export function formulaValue<T = unknown>(object: unknown, value: unknown): T {
  if (!(value instanceof Formula)) return value as T;
  return (value.exec(object) ?? 0) as T;
}
