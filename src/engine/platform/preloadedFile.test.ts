import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { awaitPreloaded } from "./preloadedFile";

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it.each([
  ["takes over what a slow line brings after the game's script", 32_000, 21_000, "content"],
  ["gives up what a quick line has lost", 300, 21_000, null],
  ["does not wait as long as the phone has slept", 600_000, 61_000, null],
])("%s", async (_, scriptMs, fileMs, expected) => {
  vi.spyOn(performance, "getEntriesByType").mockReturnValue([{ duration: scriptMs } as PerformanceEntry]);
  const loading = new Promise((resolve) => setTimeout(resolve, fileMs, "content"));
  const taken = awaitPreloaded({ file: "", loading });
  await vi.advanceTimersByTimeAsync(fileMs);
  expect(await taken).toBe(expected);
});
