import type { Mouse } from "./Mouse";

interface Finger {
  /** Where it was set down, in pixels of the window. */
  readonly startX: number;
  readonly startY: number;
  y: number;
  /** Where it lies still, and for how many frames. */
  rest: { x: number; y: number; frames: number };
}

/** What the fingers that are down mean together. */
const Gesture = { NONE: 0, ONE_FINGER: 1, TWO_RESTING: 2, TWO_MOVING: 3 } as const;

/** Two fingers that move further than this, in pixels of the window, scroll or pinch and do not tap. */
const TAP_TOLERANCE = 10;
/** Who rests so long before the next finger comes, or once the other one has gone, only holds the device. */
const RESTING_FRAMES = 30;
const WHEEL_PER_PIXEL = 20;

/**
 * Plays the mouse with the fingers that were set down on the picture: one is the left button, two are the right one
 * once they have tapped, and the wheel while they move. A hand that rests beside the picture does not count.
 */
export class Fingers {
  private readonly down = new Map<number, Finger>();
  private gesture: number = Gesture.NONE;
  /** Since the last one was lifted. */
  private framesSinceLift = 0;

  constructor(private readonly mouse: Mouse) {}

  get areDown(): boolean {
    return this.down.size > 0;
  }

  /** Those that are down have no effect until they are up. */
  ignoreUntilLifted(): void {
    this.down.clear();
  }

  /** Once a frame. */
  update(): void {
    for (const { rest } of this.down.values()) rest.frames++;
    this.framesSinceLift++;
    // One of the two has tapped and gone; the other means nothing when it is lifted.
    const isOneLeft = this.gesture === Gesture.TWO_RESTING && this.down.size === 1;
    if (isOneLeft && this.framesSinceLift >= RESTING_FRAMES) this.gesture = Gesture.NONE;
  }

  onStart({ changedTouches, touches }: TouchEvent): void {
    // The end of a touch may get lost, for instance under a window of the system.
    const present = Array.from(touches, ({ identifier }) => identifier);
    for (const [identifier, { rest }] of [...this.down]) {
      if (present.includes(identifier) && rest.frames < RESTING_FRAMES) continue;
      this.down.delete(identifier);
      this.mouse.cancelTouch();
    }
    for (const touch of changedTouches) {
      const { identifier, clientX: x, clientY: y } = touch;
      this.down.set(identifier, { startX: x, startY: y, y, rest: { x, y, frames: 0 } });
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

  onMove({ changedTouches }: TouchEvent): void {
    for (const touch of changedTouches) {
      const finger = this.down.get(touch.identifier);
      if (!finger) continue;
      const { clientX: x, clientY: y } = touch;
      if (Math.hypot(x - finger.rest.x, y - finger.rest.y) > TAP_TOLERANCE) finger.rest = { x, y, frames: 0 };
      if (this.gesture === Gesture.ONE_FINGER) this.mouse.pressAt(touch);
      else if (this.gesture !== Gesture.NONE) this.scrollWithTwoFingers(finger, touch);
    }
  }

  private scrollWithTwoFingers(finger: Finger, { clientX, clientY }: Touch): void {
    const distance = clientY - finger.y;
    finger.y = clientY;
    const way = Math.hypot(clientX - finger.startX, clientY - finger.startY);
    if (way > TAP_TOLERANCE) this.gesture = Gesture.TWO_MOVING;
    // Half for each of them: what two fingers enlarge or shrink does not scroll.
    if (distance !== 0) this.mouse.scroll(distance < 0 ? 1 : -1, (distance / 2) * WHEEL_PER_PIXEL, true);
  }

  onEnd({ changedTouches }: TouchEvent): void {
    for (const touch of changedTouches) {
      if (!this.down.delete(touch.identifier)) continue;
      this.framesSinceLift = 0;
      if (this.gesture === Gesture.ONE_FINGER) this.mouse.endTouch(touch);
      else if (!this.areDown) this.mouse.endTwoFingerTouch(this.gesture === Gesture.TWO_RESTING);
    }
  }

  /** The system has taken the fingers away: nothing was tapped. */
  onCancel(): void {
    this.mouse.clear();
  }
}
