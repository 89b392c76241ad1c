import { Formula } from "../../runtime/Formula";

/**
 * Returns a deep copy, which the builder may change. Copies records, lists and formulas. Shares functions and instances
 * of other classes with the original.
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

/** Returns a copy of the record without the keys whose value is `omitted`. */
export function omitValue<T extends object>(omitted: null | undefined, record: T): T {
  return Object.fromEntries(Object.entries(record).filter(([, value]) => value !== omitted)) as T;
}
