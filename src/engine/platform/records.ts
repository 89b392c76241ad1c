/** Copies a source's own fields into the target, but for the excluded names, and returns the target. */
export function mixin<T extends object>(target: T, source: object, excluded: readonly string[] = []): T {
  for (const [name, value] of Object.entries(source)) {
    if (!excluded.includes(name)) (target as Record<string, unknown>)[name] = value;
  }
  return target;
}

/** A deep copy of what JSON can hold: classes, operations and missing values are lost. */
export function copyData<T>(value: T): T {
  return value === undefined ? value : JSON.parse(JSON.stringify(value));
}

/**
 * Copies a graph of records and lists. Records keep their class, shared and circular references stay so, dates are
 * copied by value, functions are shared.
 */
export function deepCopy<T>(value: T, copies = new Map<unknown, unknown>()): T {
  if (typeof value !== "object" || value === null) return value;
  if (value instanceof Date) return new Date(value) as T;
  const known = copies.get(value);
  if (known) return known as T;
  const copy = Array.isArray(value) ? new Array(value.length) : Object.create(Object.getPrototypeOf(value));
  copies.set(value, copy);
  for (const [name, field] of Object.entries(value)) copy[name] = deepCopy(field, copies);
  return copy;
}
