/** File that the host page requested while the game's bundle was still loading. */
export interface PreloadedFile<Content> {
  file: string;
  loading: Promise<Content>;
}

/** Shortest time to wait for a preloaded file. */
const MIN_TIMEOUT_MS = 10_000;
/**
 * Longest time to wait for a preloaded file. If a request seems to have taken longer, the phone was probably asleep.
 */
const MAX_TIMEOUT_MS = 60_000;

/**
 * Waits for a preloaded file. Returns null if the file fails or does not arrive in time; the caller can then request it
 * again.
 */
export function awaitPreloaded<Content>({ loading }: PreloadedFile<Content>): Promise<Content | null> {
  // Wait as long as the slowest file has taken, usually the game's bundle. Smaller files that are requested in parallel
  // need no more time, however slow the connection is.
  const durations = performance.getEntriesByType("resource").map(({ duration }) => duration);
  const timeoutMs = Math.min(Math.max(MIN_TIMEOUT_MS, ...durations), MAX_TIMEOUT_MS);
  const timeout = new Promise<null>((resolve) => setTimeout(resolve, timeoutMs, null));
  return Promise.race([loading, timeout]).catch(() => null);
}
