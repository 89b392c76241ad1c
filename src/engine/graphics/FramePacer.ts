const FRAME_MS = 1000 / 60;
/** Longest gap between display frames after which the missed game frames still run. A longer gap skips them. */
const PAUSE_MS = 40;
/**
 * Factor that reduces `accumulatedFrames` in every display frame. Without it, the small deviation of a 59.9 or 61 Hz
 * display would add up until a game frame is skipped or doubled.
 */
const CARRY_OVER_FACTOR = 0.95;

/** Paces the game at about 60 frames a second on displays with other refresh rates, even if they drop frames. */
export class FramePacer {
  private lastTimestamp = Number.NEGATIVE_INFINITY;
  /** Fraction of a game frame that is due but has not run; negative if the last game frame ran early. */
  private accumulatedFrames = 0;

  /** Returns how many game frames to run now. Call it once per display frame, with that frame's timestamp. */
  consumeDueFrames(timestamp: number): number {
    const elapsed = timestamp - this.lastTimestamp;
    this.lastTimestamp = timestamp;
    if (elapsed > PAUSE_MS) {
      this.accumulatedFrames = 0;
      return 1;
    }
    this.accumulatedFrames = this.accumulatedFrames * CARRY_OVER_FACTOR + elapsed / FRAME_MS;
    const frames = Math.round(this.accumulatedFrames);
    this.accumulatedFrames -= frames;
    return frames;
  }
}
