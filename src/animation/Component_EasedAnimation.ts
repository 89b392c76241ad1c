import type { DisplayObject } from "../components/DisplayObject";
import { Easing } from "../engine/platform/Easing";
import { Component_Animation, type Timing } from "./Component_Animation";

/** Base of the animations that follow one easing: every frame they give their object what it has come to. */
export abstract class Component_EasedAnimation<
  Host extends DisplayObject = DisplayObject,
> extends Component_Animation<Host> {
  override easing: Easing = new Easing();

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

  /** The object has what the easing ended with. */
  protected onTargetReached(): void {
    this.finish();
  }

  /** Leads a number to its target: at once when it is there already or has no time. */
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
