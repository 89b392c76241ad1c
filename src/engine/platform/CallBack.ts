/** A handler that a saved game can hold, because it says openly whom it calls, and how. */
export interface NamedHandler {
  // biome-ignore lint/suspicious/noExplicitAny: stands wherever a handler may, whatever that is called with
  (...args: any[]): any;
  $qzr_cb: true;
  funcName: string;
  object: object;
  data?: unknown;
}

/**
 * A handler that calls a method of an object by name and survives saving. Data other than null and undefined is
 * passed on as one more, last argument. A method that is missing at the call is reported and nothing happens.
 */
export function CallBack<T extends object>(
  funcName: keyof T & string,
  object: T,
  data?: unknown,
): NamedHandler {
  const methods = object as Record<string, unknown>;
  const hasData = data !== undefined && data !== null;
  // With data the method is settled now, without it is looked up at each call.
  const settled = hasData ? methods[funcName] : undefined;
  const handler = (...args: unknown[]): unknown => {
    const method = settled ?? methods[funcName];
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
