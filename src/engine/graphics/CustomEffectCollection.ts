import { CircularDistortionEffect } from "./CircularDistortionEffect";
import { EffectCollection } from "./EffectCollection";

/** Example of an effect collection with a custom effect besides the built-in ones. */
export class CustomEffectCollection extends EffectCollection {
  circularDistortion!: CircularDistortionEffect;

  protected override createEffects(): void {
    this.circularDistortion = new CircularDistortionEffect();
  }
}
