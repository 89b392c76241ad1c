import { canBeSaved, ensureRegisteredName, findClass, type RegisteredClass } from "../../namespaces";
import { CallBack, isNamedHandler } from "./CallBack";
import type { EncodedObject, ObjectCodecContext } from "./ObjectCodecContext";

/** How a class may take part; a subclass takes over what it does not define itself. */
interface SavedClass extends RegisteredClass {
  /** Names of fields that are not saved. */
  objectCodecBlackList?: readonly string[];
  /** The record to save instead of the fields. */
  toDataBundle?(object: object, context: ObjectCodecContext): Record<string, unknown>;
  /** Builds the object again from its stored record, whose references it decodes itself. */
  fromDataBundle?(record: Record<string, unknown>, context: ObjectCodecContext): object;
  /** The present names of methods that stored handlers call by a former one. */
  formerHandlers?: Record<string, string>;
}

interface Restorable {
  onDataBundleRestore?(data: unknown, context: ObjectCodecContext): void;
}

const REFERENCE_PREFIX = "$$qzr_obj_ref";
const REFERENCE_PATTERN = /^\$\$qzr_obj_ref (\d+)$/;
/** Stands before a text that would otherwise be taken for a reference. */
const ESCAPE_PREFIX = "$$qzr_text ";

/**
 * Turns a graph of live objects into a flat list of records that JSON can hold, and back. Shared and circular
 * references survive, instances come back with their class, handlers made by `CallBack` as such. In place of any
 * other function comes one that does nothing: stored text is never run.
 */
export const ObjectCodec = {
  /** The stored form of a value: itself, or a reference to its record in the context's encoded store. */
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

  /** A record of an object's own fields, without the excluded and the missing ones. */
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

  /** The live value for a stored one, built the first time that it is met. */
  decode(value: unknown, context: ObjectCodecContext): unknown {
    if (typeof value !== "string") return value;
    const reference = REFERENCE_PATTERN.exec(value);
    if (!reference) return value.startsWith(ESCAPE_PREFIX) ? value.slice(ESCAPE_PREFIX.length) : value;
    const index = Number(reference[1]);
    return context.decodedObjectStore[index] ?? decodeObject(index, context);
  },

  /** Gives a live object what is stored for another, whose place it takes in the graph. */
  decodeReferenceInto(object: object, value: string, context: ObjectCodecContext): void {
    const index = Number(REFERENCE_PATTERN.exec(value)?.[1]);
    const { $class, $ns, ...fields } = context.encodedObjectStore[index] as Record<string, unknown>;
    // Before its fields, which may refer back to it.
    context.addObject(object, index);
    restoreFields(object, fields, context);
  },

  /**
   * Whether everything that a stored record leads to is among the records or one of the first, the live objects, and can
   * be built here: a later version of the game may have saved classes that this one lacks.
   */
  canDecode(root: unknown, records: readonly EncodedObject[], liveCount: number): boolean {
    const seen = new Set<number>();
    const isThere = (value: unknown): boolean => {
      const reference = REFERENCE_PATTERN.exec(String(value));
      const index = Number(reference?.[1]);
      if (!reference || index < liveCount || seen.has(index)) return true;
      seen.add(index);
      const record = records[index];
      return Boolean(record) && isClassKnown(record!) && Object.values(record!).every(isThere);
    };
    return REFERENCE_PATTERN.test(String(root)) && isThere(root);
  },

  /** Puts the live values in place of the stored ones, in the record itself. */
  decodeProperties<T extends Record<string, unknown>>(record: T, context: ObjectCodecContext): T {
    for (const name of Object.keys(record)) {
      (record as Record<string, unknown>)[name] = ObjectCodec.decode(record[name], context);
    }
    return record;
  },

  /**
   * Calls `onDataBundleRestore` once on every object that can be reached from the root, those that an object's
   * fields lead to before the object itself.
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
  // A stamp that only the base class has would bring the object back as something else.
  if (canBeSaved(type)) return { $class: type.$name, $ns: type.$namespace };
  console.error(
    `[ObjectCodec] class "${type.name}" is none that saved games know; its objects are saved as plain records`,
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

/** What is written without a class of the game. */
const PLAIN_CLASS_NAMES: unknown[] = ["Object", "Function"];

/** Only what a saved game can hold is ever built, whatever it names. */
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
  // Before its fields, which may refer back to it.
  context.addObject(object, index);
  restoreFields(object, fields, context);
  return object;
}

/** What a class leaves out of saved games comes from none either, whatever somebody has written into it. */
function restoreFields(object: object, fields: Record<string, unknown>, context: ObjectCodecContext): void {
  const { toDataBundle, objectCodecBlackList = [] } = object.constructor as SavedClass;
  for (const name of ["__proto__", ...(toDataBundle ? [] : objectCodecBlackList)]) delete fields[name];
  for (const [name, value] of Object.entries(ObjectCodec.decodeProperties(fields, context)))
    Reflect.set(object, name, value);
}

/** Only an operation of the game's own classes comes back; a record or a built-in operation is nobody's handler. */
function decodeFunction(fields: Record<string, unknown>, context: ObjectCodecContext): unknown {
  const { $qzr_cb: isHandler, name, object, data } = ObjectCodec.decodeProperties(fields, context);
  const type: SavedClass =
    typeof object === "object" && object ? Object.getPrototypeOf(object).constructor : Object;
  const isOwn = ensureRegisteredName(type) && typeof name === "string" && !(name in Object.prototype);
  if (!isHandler || !isOwn) return () => undefined;
  return CallBack((type.formerHandlers?.[name] ?? name) as never, object as object, data);
}
