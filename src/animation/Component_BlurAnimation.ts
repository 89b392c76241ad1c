import type { DistortedObject } from "../components/DisplayObject";
import type { Easing } from "../engine/platform/Easing";
import type { Timing } from "./Component_Animation";
import { Component_EasedAnimation } from "./Component_EasedAnimation";

/** Changes the power of the object's blur; after a run the blur is on exactly when some power is left. */
export class Component_BlurAnimation extends Component_EasedAnimation<DistortedObject> {
  start(power: number, ...timing: Timing): this {
    this.begin(timing);
    return this.lead(this.object.effects.blur.power, power, timing);
  }

  protected override follow({ value }: Easing): void {
    this.object.effects.blur.power = value;
  }

  protected override arrive(): void {
    const { blur } = this.object.effects;
    blur.enabled = blur.power > 0;
    super.arrive();
  }
}
