import type { EffectCollection } from "../engine/graphics/EffectCollection";
import { Easing } from "../engine/platform/Easing";
import { Component_Animation, LINEAR, type Timing } from "./Component_Animation";

/** Changes the power of the object's blur; after a run the blur is on exactly when some power is left. */
export class Component_BlurAnimation extends Component_Animation {
  override easing: Easing = new Easing();

  start(power: number, ...[durationFrames, easing, callback]: Timing): void {
    this.callback = callback ?? null;
    this.easing.type = easing ?? LINEAR;
    const { blur } = this.object.effects as EffectCollection;
    if (blur.power === power || this.isInstant(durationFrames)) {
      this.easing.stop();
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
