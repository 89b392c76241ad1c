/** What formulas, stored data and the authoring editor may refer to by a name of their own. */
const names: Record<string, unknown> = Object.create(null);

/** Files a value under a name, for `resolveGlobal` and on the global object. Undefined takes the name away. */
export function publishGlobal(name: string, value: unknown): void {
  publishGetter(name, value === undefined ? undefined : () => value);
}

/** The same for a value that may change: it is read anew each time. */
export function publishGetter(
  name: string,
  read: (() => unknown) | undefined,
  write?: (value: unknown) => void,
): void {
  for (const target of [names, globalThis as Record<string, unknown>]) {
    // A page that names something by `var` holds on to that name; it can only be given another value.
    if (Object.getOwnPropertyDescriptor(target, name)?.configurable === false) target[name] = read?.();
    else if (read)
      Object.defineProperty(target, name, { get: read, set: write, configurable: true, enumerable: true });
    else delete target[name];
  }
}

/** What a formula means by a name; undefined when nothing was published under it. */
export function resolveGlobal(name: string): unknown {
  return names[name];
}
