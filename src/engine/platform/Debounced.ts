/**
 * Browsers put what a page has stored on the disk once a minute at most, and in between keep it in their own memory. Who
 * stores more often makes a saved game wait behind him, and it is lost when the phone ends the browser.
 */
const DELAY_MS = 5 * 60_000;

/** Stores what changes all the time: some minutes later, and at once when the page is left or hidden. */
export class Debounced {
  private static readonly waiting = new Set<Debounced>();
  private timer?: ReturnType<typeof setTimeout>;

  constructor(private readonly work: () => void) {}

  /** For an app's shell, which may end the page without telling it. */
  static finishAll(): void {
    for (const postponed of Debounced.waiting) postponed.finish();
  }

  /** Asked for several times before it is done, the work is done once. */
  ask(): void {
    if (Debounced.waiting.has(this)) return;
    Debounced.waiting.add(this);
    this.timer = setTimeout(this.finish, DELAY_MS);
    addEventListener("pagehide", this.finish);
    document.addEventListener("visibilitychange", this.finish);
  }

  private readonly finish = (): void => {
    clearTimeout(this.timer);
    Debounced.waiting.delete(this);
    removeEventListener("pagehide", this.finish);
    document.removeEventListener("visibilitychange", this.finish);
    this.work();
  };
}
