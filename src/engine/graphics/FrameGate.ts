const FRAME_MS = 1000 / 60;
/** Displays whose frames last at least this long (62 Hz and below) show a game frame each time. */
const SLOWEST_SKIPPED_MS = 16;

/** Lets at most sixty game frames a second through, whatever the display's rate is. */
export class FrameGate {
  private lastTimestamp = Number.NEGATIVE_INFINITY;
  /** Frames that are due; whole ones are taken off when they are let through. */
  private due = 0;

  /** Called once for each frame of the display, with its time in milliseconds. */
  isDue(timestamp: number): boolean {
    const elapsed = timestamp - this.lastTimestamp;
    this.lastTimestamp = timestamp;
    if (elapsed >= SLOWEST_SKIPPED_MS) {
      this.due = 0;
      return true;
    }
    this.due += elapsed / FRAME_MS;
    // Half a display frame early is closer than half a one late.
    if (this.due < 1 - elapsed / FRAME_MS / 2) return false;
    this.due -= 1;
    return true;
  }
}
