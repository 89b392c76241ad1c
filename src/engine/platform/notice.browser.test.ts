/*
 * Checks in a real document, with fake timers, how long notices stay and that equal texts do not
 * pile up.
 */
import { expect, it, vi } from "vitest";
import { showNotice } from "./notice";

it("a notice with an action stays until it is removed, while others disappear", () => {
  vi.useFakeTimers();
  const shownTexts = (): (string | null)[] =>
    Array.from(document.querySelectorAll("[role=alert]"), ({ textContent }) => textContent);
  const onTap = vi.fn();
  const permanent = showNotice("Tap to start anew", onTap);
  // The second notice replaces the first, so the text is listed once.
  for (let attempt = 0; attempt < 2; attempt++) showNotice("Not saved");
  expect(shownTexts()).toEqual(["Tap to start anew", "Not saved"]);
  // Only notices without an action have a timer, so the permanent one survives this.
  vi.runAllTimers();
  vi.useRealTimers();
  expect(shownTexts()).toEqual(["Tap to start anew"]);
  permanent.click();
  expect(onTap).toHaveBeenCalledOnce();
  permanent.remove();
  expect(shownTexts()).toEqual([]);
});
