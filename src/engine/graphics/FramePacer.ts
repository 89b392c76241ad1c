const FRAME_MS = 1000 / 60;
/** Whatever lasts longer is a pause, or a device that is too slow by itself. */
const PAUSE_MS = 40;
/**
 * So much of what is due stays so. Without the loss a display of 59.9 or 61 Hz would now and then skip a frame or have
 * two; with it such a display keeps its own even pace, and all others that of the clock.
 */
const CARRY_OVER_FACTOR = 0.95;

/** Gives the game sixty frames a second, whatever the display shows and misses. */
export class FramePacer {
  private lastTimestamp = Number.NEGATIVE_INFINITY;
  /** What is due of the next frame; less than nothing when the last one came early. */
  private accumulatedFrames = 0;

  /** Called once for each frame of the display, with its time in milliseconds: how many of the game's belong to it. */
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
