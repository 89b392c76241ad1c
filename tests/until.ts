/**
 * Calls `find` every few milliseconds until it returns something truthy, and returns this value. Throws an error with
 * the text from `describe` after 45 seconds and 200 calls. A busy machine needs longer for 200 calls, so it has more
 * time. After the first such error, the other waits of the same test file have only 15 seconds, because they often fail
 * for the same reason.
 *
 * Tests can also send this function to a page as text, so it uses nothing that is defined outside its body.
 */
export async function until<Value>(
  find: () => Value | Promise<Value>,
  describe = (): string | Promise<string> => String(find),
): Promise<NonNullable<Value>> {
  const global = globalThis as { hasWaitFailed?: boolean };
  const start = Date.now();
  for (let calls = 1; ; calls++) {
    const found = await find();
    if (found) return found;
    const seconds = (Date.now() - start) / 1000;
    if (calls >= 200 && seconds > (global.hasWaitFailed ? 15 : 45)) {
      global.hasWaitFailed = true;
      throw new Error(`waited ${Math.round(seconds)} seconds in vain for ${await describe()}`);
    }
    await new Promise((resolve) => setTimeout(resolve, 5));
  }
}
