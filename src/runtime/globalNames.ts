/** Names on the page that stand for game objects. */
const objectNames = new Set<string>();

/**
 * Gives a value a name on the page, for the host page, the authoring editor and the formulas of its screens. Undefined
 * takes the name away. Whoever writes to the name has it: many a library takes "$".
 */
export function setGlobal(name: string, value: unknown): void {
  let current = value;
  const write = (next: unknown): void => {
    current = next;
  };
  setGlobalGetter(name, value === undefined ? undefined : () => current, write);
}

/** The same for a value that may change: it is read anew each time. */
export function setGlobalGetter(
  name: string,
  read: (() => unknown) | undefined,
  write?: (value: unknown) => void,
): void {
  const page = globalThis as Record<string, unknown>;
  // A page that names something by `var` holds on to that name; it can only be given another value.
  if (Object.getOwnPropertyDescriptor(page, name)?.configurable === false) page[name] = read?.();
  else if (read)
    Object.defineProperty(page, name, { get: read, set: write, configurable: true, enumerable: true });
  else delete page[name];
}

/** The same for a game object, which never takes the name of anything else: its id may come from a saved game. */
export function setGlobalObject(name: string, object: object | undefined): void {
  if (name in globalThis && !objectNames.has(name)) return;
  objectNames.add(name);
  setGlobalGetter(name, object && (() => object));
}
