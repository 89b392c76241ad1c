import type { Coordinates } from "../components/DisplayObject";
import { Easing } from "../engine/platform/Easing";
import { Component_Animation, LINEAR, type Timing } from "./Component_Animation";

/** Swings the object's offset about its rest position, where it also ends. Range in pixels, speed in pixels a frame. */
export class Component_ShakeAnimation extends Component_Animation {
  easingX: Easing = new Easing();
  easingY: Easing = new Easing();
  range: Coordinates = { x: 0, y: 0 };
  speed = 0;
  /** Frames of shaking still to come. */
  duration = 0;
  isRunning = false;
  startOffset: Coordinates | null = null;

  start(range: Coordinates, speed: number, ...[durationFrames, easing, callback]: Timing): void {
    this.range = range;
    this.speed = speed;
    this.duration = durationFrames;
    this.callback = callback ?? null;
    this.easingX.type = easing ?? LINEAR;
    this.easingY.type = easing ?? LINEAR;
    if (this.isInstant(durationFrames)) {
      if (this.isRunning) this.rest();
      this.finish();
      return;
    }
    this.isRunning = true;
    const { offset } = this.object;
    this.startOffset = { x: offset.x, y: offset.y };
    if (range.x) this.easingX.startValue(offset.x, range.x, this.legFrames(range.x, 1));
    if (range.y) this.easingY.startValue(offset.y, range.y, this.legFrames(range.y, 1));
  }

  override update(): void {
    super.update();
    if (!this.isRunning) return;
    if (this.duration <= 0 || this.isInstantSkip()) {
      this.rest();
      this.finish();
      return;
    }
    const { offset } = this.object;
    offset.x = this.swing(this.easingX, offset.x, this.range.x);
    offset.y = this.swing(this.easingY, offset.y, this.range.y);
    this.duration -= 1;
  }

  /** Makes the swing faster; the shake lasts as long as before. */
  override skip(): void {
    this.easingX.shorten(1);
    this.easingY.shorten(1);
  }

  /** One frame of one axis. The last value of a leg is never applied; the next leg starts from where the axis is. */
  private swing(easing: Easing, offset: number, range: number): number {
    easing.updateValue();
    if (easing.isRunning) return Math.round(easing.value);
    easing.startValue(offset, offset > 0 ? -2 * range : 2 * range, this.legFrames(2 * range, 2));
    return offset;
  }

  /** Without a speed, the axis stays where it is until the shake is over. */
  private legFrames(distance: number, minimum: number): number {
    return this.speed > 0 ? Math.max(distance / this.speed, minimum) : Number.MAX_SAFE_INTEGER;
  }

  private rest(): void {
    this.easingX.stop();
    this.easingY.stop();
    this.object.offset.x = 0;
    this.object.offset.y = 0;
    this.isRunning = false;
  }
}
