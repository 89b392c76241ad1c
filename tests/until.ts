import { vi } from "vitest";

/** Waits for what the platform brings, which may be slow on a busy machine. */
export const until = (condition: () => unknown): Promise<unknown> =>
  vi.waitUntil(condition, { timeout: 10_000, interval: 5 });
