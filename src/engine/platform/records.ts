/** Returns a deep copy by way of JSON. Classes, functions and undefined values are lost. */
export function copyData<T>(value: T): T {
  return value === undefined ? value : JSON.parse(JSON.stringify(value));
}

/**
 * Returns a deep copy of a graph of objects. Classes and shared or circular references are kept. Functions are not
 * copied but shared.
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

type Fields = Record<string, unknown>;

const isObject = (value: unknown): value is Fields => typeof value === "object" && value !== null;
const ownField = (record: object, name: string): unknown =>
  Object.hasOwn(record, name) ? (record as Fields)[name] : undefined;

/** Returns a stored record with defaults for fields that are missing or have the wrong type. */
export function mergeWithDefaults<T extends object>(defaults: T, stored: unknown): T {
  if (!isObject(stored) || Array.isArray(stored)) return defaults;
  const complete: Fields = { ...stored, ...defaults };
  for (const [name, value] of Object.entries(defaults)) {
    const given = ownField(stored, name);
    if (isObject(value)) complete[name] = mergeWithDefaults(value, given);
    else if (typeof given === typeof value) complete[name] = given;
  }
  return complete as T;
}

/** Treats undefined like null, because JSON stores the empty elements of a list as null. */
const toStoredJson = (value: unknown): string => JSON.stringify(value ?? null);

/**
 * Merges the changes in `stored` into `own`. `base` is the version that both started from. A field that has changed in
 * both keeps its value in `own`.
 */
export function mergeChanges(own: object, base: object, stored: object): void {
  for (const name of new Set([...Object.keys(own), ...Object.keys(stored)])) {
    const [mine, before, theirs] = [own, base, stored].map((record) => ownField(record, name));
    if (isObject(mine) && isObject(theirs)) {
      mergeChanges(mine, isObject(before) ? before : {}, theirs);
    } else if (toStoredJson(mine) === toStoredJson(before) && name !== "__proto__") {
      if (theirs === undefined) delete (own as Fields)[name];
      else (own as Fields)[name] = theirs;
    }
  }
}

const isPlain = (value: object): boolean =>
  [Object.prototype, Array.prototype].includes(Object.getPrototypeOf(value));

/**
 * Copies data into an object's fields. If a field contains an instance of a class, such as a point, the instance is
 * kept and its fields are updated.
 */
export function assignData(object: object, data: object): void {
  for (const [name, value] of Object.entries(data)) {
    if (name === "__proto__") continue;
    const current = (object as Fields)[name];
    if (isObject(value) && isObject(current) && !isPlain(current)) assignData(current, value);
    else (object as Fields)[name] = copyData(value);
  }
}

/** Defines a field that calls `get` at every read, until another value is assigned. */
export function defineComputed<T>(record: object, name: string, get: () => T): void {
  const set = (value: T): void => {
    Object.defineProperty(record, name, { value, writable: true, enumerable: true, configurable: true });
  };
  Object.defineProperty(record, name, { get, set, enumerable: true, configurable: true });
}
