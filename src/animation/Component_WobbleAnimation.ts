/*
 * Eases power and speed with separate easings. `start` passes both targets to the inherited
 * `easeTo`, and the getters supply the effect to change and its easings.
 */
import { Easing } from "../engine/platform/Easing";
import type { Timing } from "./Component_Animation";
import { Component_EffectAnimation } from "./Component_EffectAnimation";

/** Changes the power and the speed of the object's wobble effect gradually. */
export class Component_WobbleAnimation extends Component_EffectAnimation<"power" | "speed"> {
  powerEasing: Easing = new Easing();
  speedEasing: Easing = new Easing();

  constructor(bundle?: object) {
    super();
    if (bundle) this.restore(bundle);
  }

  start(power: number, speed: number, ...timing: Timing): this {
    return this.easeTo({ power, speed }, timing);
  }

  protected override get effect(): Record<"power" | "speed", number> {
    return this.object.effects.wobble;
  }

  /**
   * The keys match those of `effect`, so that an easing belongs to the setting of the same name.
   */
  protected override get easings(): Record<"power" | "speed", Easing> {
    return { power: this.powerEasing, speed: this.speedEasing };
  }
}
