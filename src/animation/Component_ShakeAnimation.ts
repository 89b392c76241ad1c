import type { Coordinates } from "../components/DisplayObject";
import { Easing } from "../engine/platform/Easing";
import { LINEAR } from "../engine/platform/Easings";
import { Component_Animation, type Timing } from "./Component_Animation";
import { applyShifts, shiftOfOthers } from "./objectShift";

/** Shakes the object around its position. The range is in pixels, the speed in pixels per frame. */
export class Component_ShakeAnimation extends Component_Animation {
  easingX: Easing = new Easing();
  easingY: Easing = new Easing();
  range: Coordinates = { x: 0, y: 0 };
  speed = 0;
  /** Remaining number of frames. */
  duration = 0;
  isRunning = false;
  /** Current shift of the object, or null. */
  shift: Coordinates | null = null;
  /** Offset of the object when the shake began. */
  startOffset: Coordinates | null = null;

  constructor(bundle?: object) {
    super();
    if (bundle) this.restore(bundle);
  }

  start(range: Coordinates, speed: number, ...timing: Timing): this {
    this.begin(timing);
    const [durationFrames, easing] = timing;
    this.range = range;
    this.speed = speed;
    this.duration = durationFrames;
    this.easingX.type = easing || LINEAR;
    this.easingY.type = easing || LINEAR;
    if (this.isInstant(durationFrames)) {
      if (this.isRunning) this.stopShaking();
      this.finish();
      return this;
    }
    this.isRunning = true;
    this.startOffset = { x: this.object.offset.x, y: this.object.offset.y };
    const shift = this.findOrCreateShift();
    if (range.x) this.easingX.startValue(shift.x, range.x, this.swingDuration(range.x, 1));
    if (range.y) this.easingY.startValue(shift.y, range.y, this.swingDuration(range.y, 1));
    return this;
  }

  override toDataBundle(): object {
    const { startOffset, ...state } = this.copyState() as this;
    return state;
  }

  override update(): void {
    super.update();
    if (!this.isRunning) return;
    if (this.duration <= 0 || this.isInstantSkip()) {
      this.stopShaking();
      this.finish();
      return;
    }
    const shift = this.findOrCreateShift();
    shift.x = this.nextShift(this.easingX, shift.x, this.range.x);
    shift.y = this.nextShift(this.easingY, shift.y, this.range.y);
    applyShifts(this.object);
    this.duration -= 1;
  }

  /** Makes the object shake faster, for the same number of frames. */
  override skip(): void {
    this.easingX.shorten(1);
    this.easingY.shorten(1);
  }

  /** Returns this component's part of the object's offset. */
  private findOrCreateShift(): Coordinates {
    if (this.shift) return this.shift;
    const { offset } = this.object;
    const others = shiftOfOthers(this.object, this);
    this.shift = { x: offset.x - others.x, y: offset.y - others.y };
    return this.shift;
  }

  /** Returns the next shift along one axis. At the end of a swing, the direction changes. */
  private nextShift(easing: Easing, offset: number, range: number): number {
    easing.updateValue();
    if (easing.isRunning) return Math.round(easing.value);
    easing.startValue(offset, offset > 0 ? -2 * range : 2 * range, this.swingDuration(2 * range, 2));
    return offset;
  }

  /** Returns the duration of a swing in frames. At a speed of 0, a swing practically never ends. */
  private swingDuration(distance: number, minimum: number): number {
    return this.speed > 0 ? Math.max(distance / this.speed, minimum) : Number.MAX_SAFE_INTEGER;
  }

  private stopShaking(): void {
    this.easingX.stop();
    this.easingY.stop();
    this.shift = null;
    applyShifts(this.object);
    this.isRunning = false;
  }
}
