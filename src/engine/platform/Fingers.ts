import type { Mouse } from "./Mouse";

interface Finger {
  /** Position where the finger went down, in CSS pixels. */
  readonly startX: number;
  readonly startY: number;
  y: number;
  /** Position near which the finger has stayed since `since`, a time in milliseconds. */
  rest: { x: number; y: number; since: number };
}

/** Gesture that the fingers on the screen make together. */
const Gesture = { NONE: 0, ONE_FINGER: 1, TWO_RESTING: 2, TWO_MOVING: 3 } as const;

/** Maximum movement of a finger during a two-finger tap, in CSS pixels. Fingers that move further scroll or pinch. */
const TAP_TOLERANCE = 10;
/** Milliseconds after which a resting finger is assumed to only hold the device. */
const RESTING_MS = 500;
const WHEEL_PER_PIXEL = 20;

/**
 * Controls the mouse by touch. One finger is the left button. Two fingers are the right button if they tap, and the
 * wheel if they move. Fingers that went down outside the canvas are ignored.
 */
export class Fingers {
  private readonly down = new Map<number, Finger>();
  private gesture: number = Gesture.NONE;
  /** Time in milliseconds at which a finger was last lifted. */
  private liftedAt = 0;

  constructor(private readonly mouse: Mouse) {}

  get areDown(): boolean {
    return this.down.size > 0;
  }

  /** Ignores all fingers that are down until they are lifted. */
  ignoreUntilLifted(): void {
    this.down.clear();
  }

  onStart({ changedTouches, timeStamp, touches }: TouchEvent): void {
    // Forget fingers that only hold the device or are missing in `touches`. Browsers do not report fingers that are
    // lifted while a system dialog is open.
    const present = Array.from(touches, ({ identifier }) => identifier);
    for (const [identifier, { rest }] of [...this.down]) {
      if (present.includes(identifier) && timeStamp - rest.since < RESTING_MS) continue;
      this.down.delete(identifier);
      this.mouse.cancelTouch();
    }
    for (const touch of changedTouches) {
      const { identifier, clientX: x, clientY: y } = touch;
      this.down.set(identifier, { startX: x, startY: y, y, rest: { x, y, since: timeStamp } });
      if (this.down.size === 1) {
        this.gesture = Gesture.ONE_FINGER;
        this.mouse.pressAt(touch);
      } else {
        const isSecond = this.gesture === Gesture.ONE_FINGER;
        this.gesture = isSecond ? Gesture.TWO_RESTING : Gesture.NONE;
        this.mouse.cancelTouch();
      }
    }
  }

  onMove({ changedTouches, timeStamp }: TouchEvent): void {
    this.cancelLateTap(timeStamp);
    for (const touch of changedTouches) {
      const finger = this.down.get(touch.identifier);
      if (!finger) continue;
      const { clientX: x, clientY: y } = touch;
      if (Math.hypot(x - finger.rest.x, y - finger.rest.y) > TAP_TOLERANCE)
        finger.rest = { x, y, since: timeStamp };
      if (this.gesture === Gesture.ONE_FINGER) this.mouse.pressAt(touch);
      else if (this.gesture !== Gesture.NONE) this.scrollWithTwoFingers(finger, touch);
    }
  }

  private scrollWithTwoFingers(finger: Finger, { clientX, clientY }: Touch): void {
    const distance = clientY - finger.y;
    finger.y = clientY;
    const moved = Math.hypot(clientX - finger.startX, clientY - finger.startY);
    if (moved > TAP_TOLERANCE) this.gesture = Gesture.TWO_MOVING;
    // Each finger counts half, so that two fingers together do not scroll twice as far as they move.
    if (distance !== 0) this.mouse.scroll(distance < 0 ? 1 : -1, (distance / 2) * WHEEL_PER_PIXEL, true);
  }

  onEnd({ changedTouches, timeStamp }: TouchEvent): void {
    this.cancelLateTap(timeStamp);
    for (const touch of changedTouches) {
      if (!this.down.delete(touch.identifier)) continue;
      this.liftedAt = timeStamp;
      if (this.gesture === Gesture.ONE_FINGER) this.mouse.endTouch(touch);
      else if (!this.areDown) this.mouse.endTwoFingerTouch(this.gesture === Gesture.TWO_RESTING);
    }
  }

  /** Cancels a two-finger tap if one finger stays down much longer than the other. */
  private cancelLateTap(now: number): void {
    const isOneLeft = this.gesture === Gesture.TWO_RESTING && this.down.size === 1;
    if (isOneLeft && now - this.liftedAt >= RESTING_MS) this.gesture = Gesture.NONE;
  }

  /** Ends all touches without a tap, because the system has interrupted them. */
  onCancel(): void {
    this.mouse.clear();
  }
}
