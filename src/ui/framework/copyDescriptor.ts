import { Formula } from "../values/Formula";

/**
 * Copies a tree of records, lists and formulas, so that a build may change it. Functions and objects of other
 * classes are shared; a copied formula has a memory of its own.
 */
export function copyDescriptor<T>(value: T): T {
  if (Array.isArray(value)) return value.map(copyDescriptor) as T;
  if (!isRecord(value) && !(value instanceof Formula)) return value;
  const copy = Object.create(Object.getPrototypeOf(value)) as Record<string, unknown>;
  for (const [key, entry] of Object.entries(value)) copy[key] = copyDescriptor(entry);
  return copy as T;
}

export function isRecord(value: unknown): value is Record<string, unknown> {
  if (typeof value !== "object" || value === null) return false;
  const prototype = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === null;
}
