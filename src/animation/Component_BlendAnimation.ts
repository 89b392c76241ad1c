/*
 * Eases the object's opacity from its present value to a target, one step per `update`.
 */
import type { Easing } from "../engine/platform/Easing";
import type { Timing } from "./Component_Animation";
import { Component_EasedAnimation } from "./Component_EasedAnimation";

/** Changes the object's opacity gradually. */
export class Component_BlendAnimation extends Component_EasedAnimation {
  start(opacity: number, ...timing: Timing): this {
    this.begin(timing);
    return this.easeTo(this.object.opacity, opacity, timing);
  }

  protected override applyEasing({ value }: Easing): void {
    this.object.opacity = value;
  }

  protected override onTargetReached(): void {
    // Rounding comes before the base class finishes, so a last value of 254.6 ends as 255.
    this.object.opacity = Math.round(this.object.opacity);
    super.onTargetReached();
  }
}
