import { expect, it, vi } from "vitest";
import { showNotice } from "./notice";

it("lets what waits for a tap stand until its own end, whatever is told meanwhile", () => {
  vi.useFakeTimers();
  const texts = (): (string | null)[] =>
    Array.from(document.querySelectorAll("[role=alert]"), ({ textContent }) => textContent);
  const onTap = vi.fn();
  const waiting = showNotice("Tap to start anew", onTap);
  for (let attempt = 0; attempt < 2; attempt++) showNotice("Not saved");
  expect(texts()).toEqual(["Tap to start anew", "Not saved"]);
  vi.runAllTimers();
  vi.useRealTimers();
  expect(texts()).toEqual(["Tap to start anew"]);
  waiting.click();
  expect(onTap).toHaveBeenCalledOnce();
  waiting.remove();
  expect(texts()).toEqual([]);
});
