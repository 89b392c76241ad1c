/**
 * Browsers put what a page has stored on the disk once a minute at most, and in between keep it in their own memory. Who
 * stores more often makes a saved game wait behind him, and it is lost when the phone ends the browser.
 */
const DELAY_MS = 5 * 60_000;

/** Stores what changes all the time: some minutes later, and at once when the page is left or hidden. */
export class Postponed {
  private timer: ReturnType<typeof setTimeout> | null = null;

  constructor(private readonly work: () => void) {}

  /** Asked for several times before it is done, the work is done once. */
  ask(): void {
    if (this.timer !== null) return;
    this.timer = setTimeout(this.finish, DELAY_MS);
    addEventListener("pagehide", this.finish);
    document.addEventListener("visibilitychange", this.finish);
  }

  private readonly finish = (): void => {
    clearTimeout(this.timer!);
    this.timer = null;
    removeEventListener("pagehide", this.finish);
    document.removeEventListener("visibilitychange", this.finish);
    this.work();
  };
}
