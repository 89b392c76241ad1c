const FRAME_MS = 1000 / 60;
/** Displays whose frames last at least this long (62 Hz and below) show a game frame each time. */
const SLOWEST_SKIPPED_MS = 16;
/** Phones that save power show 30 frames a second: each has room for two. Whatever lasts longer is a pause. */
const HALF_RATE_MS = { from: 30, to: 40 };

/** Gives the game sixty frames a second, also where the display shows half as many or more. */
export class FrameGate {
  private lastTimestamp = Number.NEGATIVE_INFINITY;
  /** What is due of the next frame where the display is faster than the game. */
  private due = 0;

  /** Called once for each frame of the display, with its time in milliseconds: how many of the game's belong to it. */
  framesDue(timestamp: number): number {
    const elapsed = timestamp - this.lastTimestamp;
    this.lastTimestamp = timestamp;
    if (elapsed >= SLOWEST_SKIPPED_MS) {
      this.due = 0;
      return elapsed >= HALF_RATE_MS.from && elapsed <= HALF_RATE_MS.to ? 2 : 1;
    }
    this.due += elapsed / FRAME_MS;
    // Half a display frame early is closer than half a one late.
    if (this.due < 1 - elapsed / FRAME_MS / 2) return 0;
    this.due -= 1;
    return 1;
  }
}
