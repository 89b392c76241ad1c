import { TestRunner } from "vitest";

/**
 * Waits for what the platform brings, however long a busy machine takes, and hands it over. What never comes ends with
 * its test, whose error then tells where it waited, and for what.
 */
export async function until<Value>(
  find: () => Value | Promise<Value>,
  tell = (): string => String(find),
): Promise<NonNullable<Value>> {
  const signal = TestRunner.getCurrentTest()?.context.signal;
  const cause = new Error();
  const tellWhere = (): void => {
    cause.message = `still waiting for ${tell()}`;
    Object.assign(signal?.reason, { cause });
  };
  signal?.addEventListener("abort", tellWhere);
  let found = await find();
  while (!found) {
    signal?.throwIfAborted();
    await new Promise((resolve) => setTimeout(resolve, 5));
    found = await find();
  }
  signal?.removeEventListener("abort", tellWhere);
  return found;
}
