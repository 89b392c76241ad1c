import type { DistortedObject } from "../components/DisplayObject";
import type { Easing } from "../engine/platform/Easing";
import type { Timing } from "./Component_Animation";
import { Component_EasedAnimation } from "./Component_EasedAnimation";

/** Changes the power of the object's blur gradually. At a power of 0, the blur is disabled. */
export class Component_BlurAnimation extends Component_EasedAnimation<DistortedObject> {
  start(power: number, ...timing: Timing): this {
    this.begin(timing);
    return this.easeTo(this.object.effects.blur.power, power, timing);
  }

  /** Disables the blur at a power of 0, because it would still soften the picture slightly. */
  protected override applyEasing({ value }: Easing): void {
    const { blur } = this.object.effects;
    blur.power = value;
    blur.enabled = value > 0;
  }
}
