/*
 * Checks in one test how the three setters treat existing globals; the steps build on each other,
 * since `$changing` must already be a getter when the object calls try to replace it.
 */
import { expect, it } from "vitest";
import { setGlobal, setGlobalGetter, setGlobalObject } from "./globalNames";

const page = globalThis as Record<string, unknown>;

it("global variables show current values, even if the page has declared them, and objects never replace other globals", () => {
  Object.defineProperty(page, "$DECLARED", { value: 1, writable: true, configurable: false });
  setGlobal("$DECLARED", 2);
  expect(page.$DECLARED).toBe(2);

  setGlobal("$", 1);
  page.$ = "a library";
  expect(page.$).toBe("a library");

  let current = "first";
  setGlobalGetter("$changing", () => current);
  current = "second";
  expect(page.$changing).toBe("second");
  // Both calls return early, because `$changing` exists and no object call created it.
  setGlobalObject("$changing", { text: "crafted" });
  setGlobalObject("$changing", undefined);
  expect(page.$changing).toBe("second");
  setGlobal("$changing", undefined);
  expect("$changing" in page).toBe(false);
});
