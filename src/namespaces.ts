/** A class as the catalogue files it: buildable without arguments, stamped with its registered name. */
export type RegisteredClass = (abstract new (
  // biome-ignore lint/suspicious/noExplicitAny: a class of any shape
  ...args: any[]
) => object) & {
  $namespace?: string;
  $name?: string;
};

/** What each namespace holds. The catalogue, which fills them, declares it. */
// biome-ignore lint/suspicious/noEmptyInterface: filled from above, so that the lowest room names no higher one
export interface Namespaces {}

/** General classes, looked up by name. Filled once at start-up; late-bound, so any room may build `new gs.X()`. */
export const gs = {} as Namespaces["gs"];
/** Classes that only visual novels need. */
export const vn = {} as Namespaces["vn"];
/** Classes of the user interface. */
export const ui = {} as Namespaces["ui"];

const namespaces: Record<string, object> = { gs, vn, ui };

/** Files entries under their names in a namespace and stamps each class with the name it is saved under. */
export function register(namespace: keyof Namespaces, entries: object): void {
  const target = namespaces[namespace] as Record<string, unknown>;
  for (const [name, entry] of Object.entries(entries)) {
    target[name] = entry;
    if (typeof entry === "function") setRegisteredName(entry, namespace, name);
  }
}

/** Services and tools: no saved game holds one, and none may build one. */
const unsaved = new Set<unknown>();

/** Files what only pages, layouts and the authoring editor find by name. */
export function registerUnsaved(namespace: keyof Namespaces, entries: object): void {
  Object.assign(namespaces[namespace] as object, entries);
  for (const entry of Object.values(entries)) unsaved.add(entry);
}

function setRegisteredName(type: object, namespace: string, name: string): void {
  Object.defineProperty(type, "$namespace", { value: namespace, configurable: true });
  Object.defineProperty(type, "$name", { value: name, configurable: true });
}

/** Whether a class has a name: by the catalogue, or because a page has put it into a namespace by itself. */
export function ensureRegisteredName(type: RegisteredClass): boolean {
  if (Object.hasOwn(type, "$name")) return true;
  for (const [namespace, entries] of Object.entries(namespaces)) {
    const filed = Object.entries(entries).find(([, entry]) => entry === type);
    if (!filed) continue;
    setRegisteredName(type, namespace, filed[0]);
    return true;
  }
  return false;
}

/** The class filed under a name, or undefined. Only registered classes are ever found, whatever the text says. */
export function findClass(namespace: string, name: string): RegisteredClass | undefined {
  const classes = Object.hasOwn(namespaces, namespace) ? namespaces[namespace] : undefined;
  if (!classes || !Object.hasOwn(classes, name)) return undefined;
  const entry = (classes as Record<string, unknown>)[name];
  return typeof entry === "function" ? (entry as RegisteredClass) : undefined;
}

/** Whether a saved game may hold objects of a class. */
export function canBeSaved(type: RegisteredClass): boolean {
  return ensureRegisteredName(type) && !unsaved.has(type);
}

/**
 * Whether a value is the game's: plain data, or an object that a saved game may hold. Stored names lead nowhere else,
 * since behind any other object may stand the browser with all that it can do.
 */
export function isGameData(value: unknown): boolean {
  if (typeof value !== "object" || value === null) return typeof value !== "function";
  const type = Object.getPrototypeOf(value)?.constructor ?? Object;
  return type === Object || type === Array || canBeSaved(type);
}

/** The name an object's class is registered under, without namespace; "" when its very class has none. */
export function classNameOf(object: object): string {
  const type = object.constructor as RegisteredClass;
  return ensureRegisteredName(type) ? (type.$name ?? "") : "";
}
