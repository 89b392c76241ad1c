import { Formula } from "./Formula";

/**
 * Reads a descriptor value that may be a formula. A formula runs for the object, and one that yields nothing
 * counts as 0; every other value, texts included, is returned as it is.
 */
export function formulaValue<T = unknown>(object: unknown, value: unknown): T {
  if (!(value instanceof Formula)) return value as T;
  return (value.exec(object) ?? 0) as T;
}
