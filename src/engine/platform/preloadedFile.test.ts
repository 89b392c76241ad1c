/*
 * Checks how long `awaitPreloaded` waits, with fake timers and an invented duration for the
 * slowest file.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { awaitPreloaded } from "./preloadedFile";

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

// The waits are 32 s, 10 s (300 ms is raised to the minimum) and 60 s (600 s is cut to the
// maximum), so only the first file, after 21 s, is in time.
it.each([
  ["a file that arrives after the game's script is used on a slow connection", 32_000, 21_000, "content"],
  ["a file that does not arrive in time is given up on a fast connection", 300, 21_000, null],
  ["the time that the phone was asleep does not extend the wait", 600_000, 61_000, null],
])("%s", async (_, scriptMs, fileMs, expected) => {
  vi.spyOn(performance, "getEntriesByType").mockReturnValue([{ duration: scriptMs } as PerformanceEntry]);
  const loading = new Promise((resolve) => setTimeout(resolve, fileMs, "content"));
  const content = awaitPreloaded({ file: "", loading });
  await vi.advanceTimersByTimeAsync(fileMs);
  expect(await content).toBe(expected);
});
