import { Formula } from "../../runtime/Formula";

/**
 * Copies a tree of records, lists and formulas, so that a build may change it. Functions and objects of other
 * classes are shared; a copied formula has a memory of its own.
 */
export function copyDescriptor<T>(value: T): T {
  if (typeof value !== "object" || value === null) return value;
  if (Array.isArray(value)) return value.map(copyDescriptor) as T;
  if (value instanceof Formula) return copyFields(value, Object.create(Formula.prototype));
  return isRecord(value) ? copyFields(value, {}) : value;
}

function copyFields<T>(source: T, copy: Record<string, unknown>): T {
  for (const key in source) copy[key] = copyDescriptor(source[key]);
  return copy as T;
}

export function isRecord(value: unknown): value is Record<string, unknown> {
  if (typeof value !== "object" || value === null) return false;
  const prototype = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === null;
}

/** A record without the keys that hold this kind of nothing. */
export function omitValue<T extends object>(omitted: null | undefined, record: T): T {
  return Object.fromEntries(Object.entries(record).filter(([, value]) => value !== omitted)) as T;
}
