import type { EffectCollection } from "../engine/graphics/EffectCollection";
import { Easing } from "../engine/platform/Easing";
import { Component_Animation, type Timing } from "./Component_Animation";

/** Changes the power of the object's blur; after a run the blur is on exactly when some power is left. */
export class Component_BlurAnimation extends Component_Animation {
  override easing: Easing = new Easing();

  start(power: number, ...timing: Timing): void {
    this.begin(timing);
    const [durationFrames] = timing;
    const { blur } = this.object.effects as EffectCollection;
    if (blur.power === power || this.isInstant(durationFrames)) {
      blur.power = power;
      this.finish();
    } else {
      this.easing.startValue(blur.power, power - blur.power, durationFrames);
    }
  }

  override update(): void {
    super.update();
    if (!this.easing.isRunning) return;
    this.easing.updateValue();
    const { blur } = this.object.effects as EffectCollection;
    blur.power = this.easing.value;
    if (this.easing.isRunning) return;
    blur.enabled = blur.power > 0;
    this.finish();
  }
}
