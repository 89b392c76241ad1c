/**
 * Delay before a scheduled action runs. Some browsers limit how often they write stored data to disk. With frequent
 * writes, a new saved game could wait in memory and be lost when the phone ends the browser.
 */
const DELAY_MS = 5 * 60_000;

/**
 * Runs an action a few minutes after it was scheduled, or immediately when the page is hidden or closed. This avoids
 * frequent writes of data that changes all the time.
 */
export class Debounced {
  private static readonly pending = new Set<Debounced>();
  private timer?: ReturnType<typeof setTimeout>;

  constructor(private readonly action: () => void) {}

  /**
   * Runs all pending actions immediately. Call this before the app closes: a shell may close the page without an event.
   */
  static flushAll(): void {
    for (const debounced of Debounced.pending) debounced.flush();
  }

  /** Schedules the action, unless it is already pending. */
  schedule(): void {
    if (Debounced.pending.has(this)) return;
    Debounced.pending.add(this);
    this.timer = setTimeout(this.flush, DELAY_MS);
    addEventListener("pagehide", this.flush);
    document.addEventListener("visibilitychange", this.flush);
  }

  private readonly flush = (): void => {
    clearTimeout(this.timer);
    Debounced.pending.delete(this);
    removeEventListener("pagehide", this.flush);
    document.removeEventListener("visibilitychange", this.flush);
    this.action();
  };
}
