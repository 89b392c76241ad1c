import { expect, it } from "vitest";
import { publishGetter, publishGlobal, resolveGlobal } from "./globalNames";

const page = globalThis as Record<string, unknown>;

it("publishes values as they are now, also under a name that the page has declared by itself", () => {
  Object.defineProperty(page, "$DECLARED", { value: 1, writable: true, configurable: false });
  publishGlobal("$DECLARED", 2);
  expect([page.$DECLARED, resolveGlobal("$DECLARED")]).toEqual([2, 2]);

  let current = "first";
  publishGetter("$changing", () => current);
  current = "second";
  expect([page.$changing, resolveGlobal("$changing")]).toEqual(["second", "second"]);
  publishGlobal("$changing", undefined);
  expect(["$changing" in page, resolveGlobal("$changing")]).toEqual([false, undefined]);
});
