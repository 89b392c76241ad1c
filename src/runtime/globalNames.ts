/** Names of the global variables that refer to game objects. */
const objectNames = new Set<string>();

/**
 * Defines a global variable for the host page and the authoring editor; undefined removes it. Other scripts may
 * overwrite the variable, as many libraries do with `$`.
 */
export function setGlobal(name: string, value: unknown): void {
  let current = value;
  const write = (next: unknown): void => {
    current = next;
  };
  setGlobalGetter(name, value === undefined ? undefined : () => current, write);
}

/** Defines a global variable that calls `read` whenever it is used; undefined removes the variable. */
export function setGlobalGetter(
  name: string,
  read: (() => unknown) | undefined,
  write?: (value: unknown) => void,
): void {
  const page = globalThis as Record<string, unknown>;
  // A variable that the page has declared with `var` cannot be redefined, only assigned.
  if (Object.getOwnPropertyDescriptor(page, name)?.configurable === false) page[name] = read?.();
  else if (read)
    Object.defineProperty(page, name, { get: read, set: write, configurable: true, enumerable: true });
  else delete page[name];
}

/**
 * Defines a global variable for a game object. Never replaces any other variable, since the object's id may come from a
 * saved game.
 */
export function setGlobalObject(name: string, object: object | undefined): void {
  if (name in globalThis && !objectNames.has(name)) return;
  objectNames.add(name);
  setGlobalGetter(name, object && (() => object));
}
