import type { DistortedObject } from "../components/DisplayObject";
import type { Easing } from "../engine/platform/Easing";
import type { Timing } from "./Component_Animation";
import { Component_EasedAnimation } from "./Component_EasedAnimation";

/** Changes the power of the object's blur, which is on while it has some. */
export class Component_BlurAnimation extends Component_EasedAnimation<DistortedObject> {
  start(power: number, ...timing: Timing): this {
    this.begin(timing);
    return this.easeTo(this.object.effects.blur.power, power, timing);
  }

  /** Also without any power the effect would soften the picture a little. */
  protected override applyEasing({ value }: Easing): void {
    const { blur } = this.object.effects;
    blur.power = value;
    blur.enabled = value > 0;
  }
}
