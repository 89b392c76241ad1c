import { canBeSaved, ensureRegisteredName, findClass, type RegisteredClass } from "../../namespaces";
import { CallBack, isNamedHandler } from "./CallBack";
import type { EncodedObject, ObjectCodecContext } from "./ObjectCodecContext";

/**
 * Static members with which a class changes how its objects are saved and restored. Subclasses inherit these members.
 */
interface SavedClass extends RegisteredClass {
  /** Names of fields that are not saved. */
  objectCodecBlackList?: readonly string[];
  /** Returns a record to save instead of the object's fields. */
  toDataBundle?(object: object, context: ObjectCodecContext): Record<string, unknown>;
  /** Recreates an object from its saved record. References in the record are not decoded yet. */
  fromDataBundle?(record: Record<string, unknown>, context: ObjectCodecContext): object;
  /** Current names of renamed methods, by former name. Handlers in older saved games contain the former names. */
  formerHandlers?: Record<string, string>;
}

interface Restorable {
  onDataBundleRestore?(data: unknown, context: ObjectCodecContext): void;
}

const REFERENCE_PREFIX = "$$qzr_obj_ref";
const REFERENCE_PATTERN = /^\$\$qzr_obj_ref (\d+)$/;
/** Prefix for a saved text that would otherwise be read as a reference. */
const ESCAPE_PREFIX = "$$qzr_text ";

/**
 * Converts an object, and all objects that it refers to, into a flat list of records for JSON, and back. Classes,
 * shared and circular references, and handlers made by `CallBack` are kept. Any other function is restored as one that
 * does nothing, because stored text is never run.
 */
export const ObjectCodec = {
  /**
   * Returns the stored form of a value. An object becomes a record in `encodedObjectStore`, and its stored form is a
   * reference to this record.
   */
  encode(value: unknown, context: ObjectCodecContext): unknown {
    if (typeof value === "string") return escapeText(value);
    if (value === null || (typeof value !== "object" && typeof value !== "function")) return value;
    let index = context.indexOf(value);
    if (index === undefined) {
      index = context.addObject(value);
      context.encodedObjectStore[index] = encodeObject(value, context);
    }
    return `${REFERENCE_PREFIX} ${index}`;
  },

  /** Encodes an object's own fields, except excluded and undefined ones. */
  encodeProperties(
    object: object,
    context: ObjectCodecContext,
    excluded: readonly string[] = [],
  ): Record<string, unknown> {
    const record: Record<string, unknown> = {};
    for (const [name, value] of Object.entries(object)) {
      if (value === undefined || excluded.includes(name)) continue;
      record[name] = ObjectCodec.encode(value, context);
    }
    return record;
  },

  /**
   * Converts a stored value back to the original value. All references to the same stored object return the same
   * object.
   */
  decode(value: unknown, context: ObjectCodecContext): unknown {
    if (typeof value !== "string") return value;
    const reference = REFERENCE_PATTERN.exec(value);
    if (!reference) return value.startsWith(ESCAPE_PREFIX) ? value.slice(ESCAPE_PREFIX.length) : value;
    const index = Number(reference[1]);
    return context.decodedObjectStore[index] ?? decodeObject(index, context);
  },

  /** Decodes the reference `value` like `decode`, but fills the existing `object` instead of creating a new one. */
  decodeReferenceInto(object: object, value: string, context: ObjectCodecContext): void {
    const index = Number(REFERENCE_PATTERN.exec(value)?.[1]);
    const { $class, $ns, ...fields } = context.encodedObjectStore[index] as Record<string, unknown>;
    // Register the object first, because its fields may refer back to it.
    context.addObject(object, index);
    restoreFields(object, fields, context);
  },

  /**
   * Whether all records that `root` refers to exist and have known classes. A newer version of the game may have saved
   * classes that this one lacks. Objects with an index below `liveCount` already exist and need no record.
   */
  canDecode(root: unknown, records: readonly EncodedObject[], liveCount: number): boolean {
    const checked = new Set<number>();
    const isDecodable = (value: unknown): boolean => {
      const reference = REFERENCE_PATTERN.exec(String(value));
      const index = Number(reference?.[1]);
      if (!reference || index < liveCount || checked.has(index)) return true;
      checked.add(index);
      const record = records[index];
      return Boolean(record) && isClassKnown(record!) && Object.values(record!).every(isDecodable);
    };
    return REFERENCE_PATTERN.test(String(root)) && isDecodable(root);
  },

  /** Decodes all fields of `record` in place. */
  decodeProperties<T extends Record<string, unknown>>(record: T, context: ObjectCodecContext): T {
    for (const name of Object.keys(record)) {
      (record as Record<string, unknown>)[name] = ObjectCodec.decode(record[name], context);
    }
    return record;
  },

  /**
   * Calls `onDataBundleRestore` once on each object of `context` that is reachable from `root`, deepest objects first.
   */
  onRestore(root: unknown, context: ObjectCodecContext): void {
    for (const value of Object.values(root as object)) {
      if (!isObject(value) || context.tempObjectStore.has(value) || context.indexOf(value) === undefined)
        continue;
      context.tempObjectStore.add(value);
      ObjectCodec.onRestore(value, context);
      notifyRestored(value, context);
    }
  },
};

function isObject(value: unknown): value is object {
  return (typeof value === "object" && value !== null) || typeof value === "function";
}

function notifyRestored(object: Restorable, context: ObjectCodecContext): void {
  if (!object.onDataBundleRestore || context.restoreEventReceivers.has(object)) return;
  context.restoreEventReceivers.add(object);
  object.onDataBundleRestore(null, context);
}

function escapeText(text: string): string {
  return REFERENCE_PATTERN.test(text) || text.startsWith(ESCAPE_PREFIX) ? ESCAPE_PREFIX + text : text;
}

function encodeObject(object: object, context: ObjectCodecContext): EncodedObject {
  if (Array.isArray(object))
    return Array.from(object, (element) => ObjectCodec.encode(element, context) ?? null);
  if (ArrayBuffer.isView(object)) return Array.from(object as Float32Array);
  if (typeof object === "function") return encodeFunction(object, context);
  const type: SavedClass = Object.getPrototypeOf(object)?.constructor ?? Object;
  const record = type.toDataBundle
    ? { ...type.toDataBundle(object, context) }
    : ObjectCodec.encodeProperties(object, context, type.objectCodecBlackList);
  return { ...record, ...classFields(type) };
}

function classFields(type: SavedClass): Record<string, unknown> {
  if (type === (Object as unknown)) return { $class: "Object" };
  // Check the class itself: an unregistered class inherits `$name` from its base class.
  if (canBeSaved(type)) return { $class: type.$name, $ns: type.$namespace };
  console.error(
    `[ObjectCodec] class "${type.name}" is not registered for saved games; its objects are saved as plain records`,
  );
  return { $class: "Object" };
}

function encodeFunction(handler: object, context: ObjectCodecContext): EncodedObject {
  if (!isNamedHandler(handler)) return { source: "", $class: "Function", $ns: null };
  const { funcName: name, object, data } = handler;
  return {
    ...ObjectCodec.encodeProperties({ name, object, data }, context),
    $qzr_cb: true,
    $class: "Function",
  };
}

/** Values of the field `$class` for plain records and functions. */
const PLAIN_CLASS_NAMES: unknown[] = ["Object", "Function"];

/** Returns the class of a saved object, or undefined if saved games must not contain objects of this class. */
function findSavedClass({ $class: name, $ns: namespace }: Record<string, unknown>): SavedClass | undefined {
  const type = findClass((namespace as string) ?? "gs", name as string);
  return type && canBeSaved(type) ? type : undefined;
}

function isClassKnown(record: EncodedObject): boolean {
  const { $class: name = "Object" } = (record ?? {}) as Record<string, unknown>;
  return PLAIN_CLASS_NAMES.includes(name) || findSavedClass(record as Record<string, unknown>) !== undefined;
}

function decodeObject(index: number, context: ObjectCodecContext): unknown {
  const record = context.encodedObjectStore[index];
  if (!record) return undefined;
  if (Array.isArray(record)) {
    const list: unknown[] = [];
    context.addObject(list, index);
    for (const element of record) list.push(ObjectCodec.decode(element, context));
    return list;
  }
  const { $class: name, $ns, ...fields } = record;
  if (name === "Function") {
    const handler = decodeFunction(fields, context);
    context.addObject(handler, index);
    return handler;
  }
  const type = findSavedClass(record);
  if (type?.fromDataBundle) {
    const object = type.fromDataBundle(record, context);
    context.addObject(object, index);
    return object;
  }
  const object = type ? new (type as unknown as new () => object)() : {};
  // Register the object first, because its fields may refer back to it.
  context.addObject(object, index);
  restoreFields(object, fields, context);
  return object;
}

/**
 * Decodes fields and copies them to an object. Fields that the object's class excludes from saved games are skipped,
 * because a manipulated file may contain them.
 */
function restoreFields(object: object, fields: Record<string, unknown>, context: ObjectCodecContext): void {
  const { toDataBundle, objectCodecBlackList = [] } = object.constructor as SavedClass;
  for (const name of ["__proto__", ...(toDataBundle ? [] : objectCodecBlackList)]) delete fields[name];
  for (const [name, value] of Object.entries(ObjectCodec.decodeProperties(fields, context)))
    Reflect.set(object, name, value);
}

/**
 * Restores a handler only if it calls a method of one of the game's classes. A manipulated file must not call built-in
 * functions.
 */
function decodeFunction(fields: Record<string, unknown>, context: ObjectCodecContext): unknown {
  const { $qzr_cb: isHandler, name, object, data } = ObjectCodec.decodeProperties(fields, context);
  const type: SavedClass =
    typeof object === "object" && object ? Object.getPrototypeOf(object).constructor : Object;
  const isOwn = ensureRegisteredName(type) && typeof name === "string" && !(name in Object.prototype);
  if (!isHandler || !isOwn) return () => undefined;
  return CallBack((type.formerHandlers?.[name] ?? name) as never, object as object, data);
}
