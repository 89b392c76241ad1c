import { type EasingDescriptor, Easings, LINEAR } from "./Easings";
import type { EasingFunction } from "./easingFunctions";

/**
 * Steps one value or one position along a curve, one step a frame. A change of `duration` frames takes one update
 * more: the first gives the start, the last the end. Whoever owns it updates it only while `isRunning`.
 */
export class Easing {
  type: EasingDescriptor;
  /** Frames done, and frames in all; skipping may change both on the way. */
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

  /** Idle, or in the state of an earlier easing whose fields its owner kept. */
  constructor(type?: EasingDescriptor | null, saved?: Partial<Easing> | null) {
    this.type = type ?? LINEAR;
    if (saved) Object.assign(this, saved);
  }

  /** The equation that `type` names. */
  get func(): EasingFunction {
    return Easings.functionOf(this.type);
  }

  /** Begins a move between two points. A duration of 0 counts as 1. */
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

  /** Begins a change of one value by `distance`. A duration of 0 counts as 1. */
  startValue(value: number, distance: number, duration: number): void {
    this.time = 0;
    this.valueStart = value;
    this.value = value;
    this.distance = distance;
    this.duration = duration || 1;
    this.setRunning(false, true);
  }

  /** Moves on from the current point for ever, by so many pixels a frame. */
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

  /** Begins anew, to last no longer than so many frames. A change that is as short already goes on as it is. */
  shorten(duration: number): void {
    if (this.duration <= duration) return;
    this.duration = duration;
    this.time = 0;
  }

  /** One frame of whatever changes. The last one meets the end, which some curves miss by a little. */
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

  updateValue(): void {
    if (this.isEndless) {
      this.value += this.speed;
      return;
    }
    this.value = this.func(this.time, this.valueStart, this.distance, this.duration);
    this.advanceTime();
  }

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
