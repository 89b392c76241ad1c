import { TestRunner } from "vitest";

/**
 * Calls `find` every few milliseconds until it returns something truthy, and returns this value. There is no time limit
 * except that of the test. If the test times out, its error contains the text from `describe`.
 */
export async function until<Value>(
  find: () => Value | Promise<Value>,
  describe = (): string => String(find),
): Promise<NonNullable<Value>> {
  const signal = TestRunner.getCurrentTest()?.context.signal;
  const cause = new Error();
  const addCause = (): void => {
    cause.message = `still waiting for ${describe()}`;
    Object.assign(signal?.reason, { cause });
  };
  signal?.addEventListener("abort", addCause);
  let found = await find();
  while (!found) {
    signal?.throwIfAborted();
    await new Promise((resolve) => setTimeout(resolve, 5));
    found = await find();
  }
  signal?.removeEventListener("abort", addCause);
  return found;
}
