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

type Fields = Record<string, unknown>;

const isObject = (value: unknown): value is Fields => typeof value === "object" && value !== null;
const ownField = (record: object, name: string): unknown =>
  Object.hasOwn(record, name) ? (record as Fields)[name] : undefined;

/** A record that was stored, with a default for each field that it lacks or holds in another kind. */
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

/** The free places of a list are stored as null. */
const toStoredJson = (value: unknown): string => JSON.stringify(value ?? null);

/**
 * Takes into a record what somebody else has changed in its stored form; `known` is that form as it was before. Where
 * both have changed something, the own change stays.
 */
export function mergeChanges(own: object, known: object, stored: object): void {
  for (const name of new Set([...Object.keys(own), ...Object.keys(stored)])) {
    const [mine, before, theirs] = [own, known, stored].map((record) => ownField(record, name));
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

/** Writes data over an object's fields. What has a class there, such as a point, stays and takes the new values over. */
export function assignData(object: object, data: object): void {
  for (const [name, value] of Object.entries(data)) {
    if (name === "__proto__") continue;
    const current = (object as Fields)[name];
    if (isObject(value) && isObject(current) && !isPlain(current)) assignData(current, value);
    else (object as Fields)[name] = copyData(value);
  }
}

/** Gives a record a field that is worked out whenever it is read, until somebody writes another value there. */
export function defineComputed<T>(record: object, name: string, get: () => T): void {
  const set = (value: T): void => {
    Object.defineProperty(record, name, { value, writable: true, enumerable: true, configurable: true });
  };
  Object.defineProperty(record, name, { get, set, enumerable: true, configurable: true });
}
