/** Handler that saved games can store, because it contains the object and the name of the method to call. */
export interface NamedHandler {
  // biome-ignore lint/suspicious/noExplicitAny: handlers have different parameters
  (...args: any[]): any;
  $qzr_cb: true;
  funcName: string;
  object: object;
  data?: unknown;
}

/**
 * Creates a handler that calls a method by its name, so that saved games can store it. `data` is passed as the last
 * argument, unless it is null or undefined. A missing method is logged and nothing is called.
 */
export function CallBack<T extends object>(
  funcName: keyof T & string,
  object: T,
  data?: unknown,
): NamedHandler {
  const methods = object as Record<string, unknown>;
  const hasData = data !== undefined && data !== null;
  // With `data`, the handler keeps the current method. Otherwise, it looks up the method at each call. Host pages may
  // rely on this.
  const fixedMethod = hasData ? methods[funcName] : undefined;
  const handler = (...args: unknown[]): unknown => {
    const method = fixedMethod ?? methods[funcName];
    if (typeof method !== "function") {
      console.error(`[CallBack] the object has no method "${funcName}"; nothing is called`);
      return undefined;
    }
    return hasData ? method.call(object, ...args, data) : method.apply(object, args);
  };
  return Object.assign(handler, { $qzr_cb: true, funcName, object, data } as const);
}

export function isNamedHandler(value: unknown): value is NamedHandler {
  return typeof value === "function" && (value as Partial<NamedHandler>).$qzr_cb === true;
}
