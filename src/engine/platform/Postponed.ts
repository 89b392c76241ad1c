const DELAY_MS = 1000;

/** Work that no frame should wait for. It is done a little later, and at once when the page is left or hidden. */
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
