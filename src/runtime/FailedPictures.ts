import type { Bitmap } from "../engine/graphics/Bitmap";
import { isOffline } from "../engine/platform/readFile";
import { notifyPlayer } from "./notices";

const FIRST_PAUSE_MS = 1000;
const LONGEST_PAUSE_MS = 15_000;

/**
 * Retries pictures that failed to load: after increasing delays, and immediately when the connection is back. A picture
 * appears as soon as its file has arrived.
 */
export class FailedPictures {
  /**
   * `due` is the time of a picture's next attempt, infinite while the picture is loading. `pause` is the delay before
   * this attempt.
   */
  private readonly attempts = new Map<Bitmap, { pause: number; due: number }>();
  private wasOnline = true;
  private isPlayerNotified = false;

  add(picture: Bitmap): void {
    this.scheduleRetry(picture, FIRST_PAUSE_MS);
  }

  /** Retries the pictures that are due. Called once a frame. */
  update(): void {
    if (this.attempts.size === 0) return;
    const now = performance.now();
    const isOnline = globalThis.navigator?.onLine !== false && !isOffline();
    const isOnlineAgain = isOnline && !this.wasOnline;
    this.wasOnline = isOnline;
    for (const [picture, { pause, due }] of this.attempts) {
      if (!picture.error || picture.disposed) this.attempts.delete(picture);
      else if (now >= due || (isOnlineAgain && due < Number.POSITIVE_INFINITY)) this.retry(picture, pause);
    }
    if (this.attempts.size === 0) this.isPlayerNotified = false;
  }

  private async retry(picture: Bitmap, pause: number): Promise<void> {
    this.attempts.set(picture, { pause, due: Number.POSITIVE_INFINITY });
    await picture.reload();
    if (!picture.error) return;
    this.scheduleRetry(picture, Math.min(2 * pause, LONGEST_PAUSE_MS));
    if (this.isPlayerNotified || !isOffline()) return;
    this.isPlayerNotified = true;
    notifyPlayer("offline");
  }

  private scheduleRetry(picture: Bitmap, pause: number): void {
    this.attempts.set(picture, { pause, due: performance.now() + pause });
  }
}
