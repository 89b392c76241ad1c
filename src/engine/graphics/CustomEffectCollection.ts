import { CircularDistortionEffect } from "./CircularDistortionEffect";
import { EffectCollection } from "./EffectCollection";

/** The usual effects and one that the game adds. */
export class CustomEffectCollection extends EffectCollection {
  circularDistortion!: CircularDistortionEffect;

  protected override createEffects(): void {
    this.circularDistortion = new CircularDistortionEffect();
  }
}
