import type { Bitmap } from "../engine/graphics/Bitmap";
import { isOffline } from "../engine/platform/readFile";
import { notifyPlayer } from "./notices";

const FIRST_PAUSE_MS = 1000;
const LONGEST_PAUSE_MS = 15_000;

/**
 * Pictures whose files did not come. They are asked for again after pauses that grow, and at once when the line is
 * back; each then appears where it stands.
 */
export class LostPictures {
  /** When each is asked for next; never while it is on its way. */
  private readonly attempts = new Map<Bitmap, { pause: number; due: number }>();
  private wasOnline = true;
  private isTold = false;

  add(picture: Bitmap): void {
    this.wait(picture, FIRST_PAUSE_MS);
  }

  /** Once a frame. */
  update(): void {
    if (this.attempts.size === 0) return;
    const now = performance.now();
    const isOnline = globalThis.navigator?.onLine !== false && !isOffline();
    const isBack = isOnline && !this.wasOnline;
    this.wasOnline = isOnline;
    for (const [picture, { pause, due }] of this.attempts) {
      if (!picture.error || picture.disposed) this.attempts.delete(picture);
      else if (now >= due || (isBack && due < Number.POSITIVE_INFINITY)) this.ask(picture, pause);
    }
    if (this.attempts.size === 0) this.isTold = false;
  }

  private async ask(picture: Bitmap, pause: number): Promise<void> {
    this.attempts.set(picture, { pause, due: Number.POSITIVE_INFINITY });
    await picture.reload();
    if (!picture.error) return;
    this.wait(picture, Math.min(2 * pause, LONGEST_PAUSE_MS));
    if (this.isTold || !isOffline()) return;
    this.isTold = true;
    notifyPlayer("lineDown");
  }

  private wait(picture: Bitmap, pause: number): void {
    this.attempts.set(picture, { pause, due: performance.now() + pause });
  }
}
