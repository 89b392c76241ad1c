import { expect, it } from "vitest";
import { publishGetter, publishGlobal, publishObject } from "./globalNames";

const page = globalThis as Record<string, unknown>;

it("publishes values as they are now, also under a name that the page has declared or takes; objects take only free names", () => {
  Object.defineProperty(page, "$DECLARED", { value: 1, writable: true, configurable: false });
  publishGlobal("$DECLARED", 2);
  expect(page.$DECLARED).toBe(2);

  publishGlobal("$", 1);
  page.$ = "a library";
  expect(page.$).toBe("a library");

  let current = "first";
  publishGetter("$changing", () => current);
  current = "second";
  expect(page.$changing).toBe("second");
  publishObject("$changing", { text: "crafted" });
  publishObject("$changing", undefined);
  expect(page.$changing).toBe("second");
  publishGlobal("$changing", undefined);
  expect("$changing" in page).toBe(false);
});
