import { type EasingDescriptor, Easings, LINEAR } from "./Easings";
import type { EasingFunction } from "./easingFunctions";

/**
 * Animates one value or one position along an easing curve. Call `update` once a frame while `isRunning` is true. A
 * duration of n frames takes n + 1 updates, because the first update only sets the start.
 */
export class Easing {
  type: EasingDescriptor;
  /** Elapsed frames. Set this to `duration` to end the animation in the next update. */
  time = 0;
  duration = 0;
  startX = 0;
  startY = 0;
  dx = 0;
  dy = 0;
  x = 0;
  y = 0;
  speedX = 0;
  speedY = 0;
  valueStart = 0;
  distance = 0;
  value = 0;
  speed = 0;
  isRunning = false;
  isEndless = false;
  isSingleValue = false;

  /** Creates an idle easing, or continues one from its saved fields. */
  constructor(type?: EasingDescriptor | null, saved?: Partial<Easing> | null) {
    this.type = type ?? LINEAR;
    if (saved) Object.assign(this, saved);
  }

  /** Easing function of the curve in `type`. */
  get func(): EasingFunction {
    return Easings.functionOf(this.type);
  }

  /** Starts a move between two points. A duration of 0 counts as 1. */
  start(sx: number, sy: number, ex: number, ey: number, duration: number): void {
    this.time = 0;
    this.startX = sx;
    this.startY = sy;
    this.dx = ex - sx;
    this.dy = ey - sy;
    this.x = sx;
    this.y = sy;
    this.duration = duration || 1;
    this.setRunning(false, false);
  }

  /** Starts a change of one value by `distance`. A duration of 0 counts as 1. */
  startValue(value: number, distance: number, duration: number): void {
    this.time = 0;
    this.valueStart = value;
    this.value = value;
    this.distance = distance;
    this.duration = duration || 1;
    this.setRunning(false, true);
  }

  /** Starts an endless move from the current position, by the given pixels per frame. */
  startEndless(speedX: number, speedY: number): void {
    this.speedX = speedX;
    this.speedY = speedY;
    this.setRunning(true, false);
  }

  startValueEndless(value: number, speed: number): void {
    this.time = 0;
    this.value = value;
    this.speed = speed;
    this.setRunning(true, true);
  }

  stop(): void {
    this.isRunning = false;
  }

  /** Restarts the animation with a shorter duration. An animation that is already short enough continues unchanged. */
  shorten(duration: number): void {
    if (this.duration <= duration) return;
    this.duration = duration;
    this.time = 0;
  }

  /** Advances the animation by one frame. The last frame sets the exact end, which some curves miss slightly. */
  update(): void {
    if (this.isSingleValue) {
      this.updateValue();
      if (!this.isRunning) this.value = this.valueStart + this.distance;
      return;
    }
    this.updatePosition();
    if (this.isRunning) return;
    this.x = this.startX + this.dx;
    this.y = this.startY + this.dy;
  }

  /** Advances a single value by one frame, without the correction that `update` makes at the end. */
  updateValue(): void {
    if (this.isEndless) {
      this.value += this.speed;
      return;
    }
    this.value = this.func(this.time, this.valueStart, this.distance, this.duration);
    this.advanceTime();
  }

  /** Advances a position by one frame, without the correction that `update` makes at the end. */
  updatePosition(): void {
    if (this.isEndless) {
      this.x += this.speedX;
      this.y += this.speedY;
      return;
    }
    this.x = this.func(this.time, this.startX, this.dx, this.duration);
    this.y = this.func(this.time, this.startY, this.dy, this.duration);
    this.advanceTime();
  }

  private setRunning(isEndless: boolean, isSingleValue: boolean): void {
    this.isRunning = true;
    this.isEndless = isEndless;
    this.isSingleValue = isSingleValue;
  }

  private advanceTime(): void {
    this.time++;
    if (this.time > this.duration) this.isRunning = false;
  }
}
