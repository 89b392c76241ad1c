/** Class in a namespace. Saved games refer to it by `$namespace` and `$name`. */
export type RegisteredClass = (abstract new (
  // biome-ignore lint/suspicious/noExplicitAny: a class of any shape
  ...args: any[]
) => object) & {
  $namespace?: string;
  $name?: string;
};

/** Contents of the namespaces. `catalogue.ts` declares them. */
// biome-ignore lint/suspicious/noEmptyInterface: declared in a higher layer, which this file cannot import
export interface Namespaces {}

/** General classes by name. Every layer can create `new gs.X()` without importing the class. */
export const gs = {} as Namespaces["gs"];
/** Classes that only visual novels need. */
export const vn = {} as Namespaces["vn"];
/** Classes of the user interface. */
export const ui = {} as Namespaces["ui"];

const namespaces: Record<string, object> = { gs, vn, ui };

/** Adds entries to a namespace. Saved games can then refer to the classes by these names. */
export function register(namespace: keyof Namespaces, entries: object): void {
  const target = namespaces[namespace] as Record<string, unknown>;
  for (const [name, entry] of Object.entries(entries)) {
    target[name] = entry;
    if (typeof entry === "function") setRegisteredName(entry, namespace, name);
  }
}

/** Registered classes and services that saved games must not refer to. */
const unsaved = new Set<unknown>();

/** Adds entries that host pages, layouts and the authoring editor can use, but not saved games. */
export function registerUnsaved(namespace: keyof Namespaces, entries: object): void {
  Object.assign(namespaces[namespace] as object, entries);
  for (const entry of Object.values(entries)) unsaved.add(entry);
}

function setRegisteredName(type: object, namespace: string, name: string): void {
  Object.defineProperty(type, "$namespace", { value: namespace, configurable: true });
  Object.defineProperty(type, "$name", { value: name, configurable: true });
}

/** Returns whether a class is in a namespace. Also sets `$name` if a host page added the class without `register`. */
export function ensureRegisteredName(type: RegisteredClass): boolean {
  if (Object.hasOwn(type, "$name")) return true;
  for (const [namespace, entries] of Object.entries(namespaces)) {
    const found = Object.entries(entries).find(([, entry]) => entry === type);
    if (!found) continue;
    setRegisteredName(type, namespace, found[0]);
    return true;
  }
  return false;
}

/** Returns the registered class of this name, or undefined. Accepts any name, even from a manipulated saved game. */
export function findClass(namespace: string, name: string): RegisteredClass | undefined {
  const classes = Object.hasOwn(namespaces, namespace) ? namespaces[namespace] : undefined;
  if (!classes || !Object.hasOwn(classes, name)) return undefined;
  const entry = (classes as Record<string, unknown>)[name];
  return typeof entry === "function" ? (entry as RegisteredClass) : undefined;
}

/** Returns whether saved games may contain objects of a class. */
export function canBeSaved(type: RegisteredClass): boolean {
  return ensureRegisteredName(type) && !unsaved.has(type);
}

/**
 * Returns whether a value is plain data or an object that saved games may contain. A manipulated saved game must not
 * reach other objects, because they could give it access to the browser.
 */
export function isGameData(value: unknown): boolean {
  if (typeof value !== "object" || value === null) return typeof value !== "function";
  const type = Object.getPrototypeOf(value)?.constructor ?? Object;
  return type === Object || type === Array || canBeSaved(type);
}

/** Returns the registered name of an object's class, without the namespace, or "" if it has none. */
export function classNameOf(object: object): string {
  const type = object.constructor as RegisteredClass;
  return ensureRegisteredName(type) ? (type.$name ?? "") : "";
}
