/**
 * Browsers put what a page has stored on the disk once a minute at most, and in between keep it in their own memory. Who
 * stores more often makes a saved game wait behind him, and it is lost when the phone ends the browser.
 */
const DELAY_MS = 5 * 60_000;

/** Stores what changes all the time: some minutes later, and at once when the page is left or hidden. */
export class Debounced {
  private static readonly pending = new Set<Debounced>();
  private timer?: ReturnType<typeof setTimeout>;

  constructor(private readonly work: () => void) {}

  /** For an app's shell, which may end the page without telling it. */
  static flushAll(): void {
    for (const postponed of Debounced.pending) postponed.flush();
  }

  /** Asked for several times before it is done, the work is done once. */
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
    this.work();
  };
}
