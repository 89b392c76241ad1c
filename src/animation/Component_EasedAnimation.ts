import type { DisplayObject } from "../components/DisplayObject";
import { Easing } from "../engine/platform/Easing";
import { Component_Animation, type Timing } from "./Component_Animation";

/**
 * Base class of animations with a single easing. The easing's current value is applied to the object in every frame.
 */
export abstract class Component_EasedAnimation<
  Host extends DisplayObject = DisplayObject,
> extends Component_Animation<Host> {
  override easing: Easing = new Easing();

  constructor(bundle?: object) {
    super();
    if (bundle) this.restore(bundle);
  }

  override update(): void {
    super.update();
    const { easing } = this;
    if (!easing.isRunning) return;
    easing.update();
    this.applyEasing(easing);
    if (!easing.isRunning) this.onTargetReached();
  }

  override toDataBundle(): object {
    return this.copyState();
  }

  protected abstract applyEasing(easing: Easing): void;

  /** Called after the last value of the easing has been applied. */
  protected onTargetReached(): void {
    this.finish();
  }

  /** Changes a number gradually from `value` to `target`, or immediately, for example if the duration is 0. */
  protected easeTo(value: number, target: number, [durationFrames]: Timing): this {
    const { easing } = this;
    if (value === target || this.isInstant(durationFrames)) {
      easing.value = target;
      this.applyEasing(easing);
      this.finish();
    } else {
      easing.startValue(value, target - value, durationFrames);
    }
    return this;
  }
}
