import type { EffectCollection } from "../engine/graphics/EffectCollection";
import { Easing } from "../engine/platform/Easing";
import { Component_Animation, LINEAR, type Timing } from "./Component_Animation";

/** Changes power and speed of the object's wobble together. Skipping does not shorten it. */
export class Component_WobbleAnimation extends Component_Animation {
  powerEasing: Easing = new Easing();
  speedEasing: Easing = new Easing();

  start(power: number, speed: number, ...timing: Timing): void {
    this.begin(timing);
    const [durationFrames, easing] = timing;
    this.powerEasing.type = easing || LINEAR;
    this.speedEasing.type = easing || LINEAR;
    const { wobble } = this.object.effects as EffectCollection;
    const isReached = wobble.power === power && wobble.speed === speed;
    if (isReached || this.isInstant(durationFrames)) {
      this.powerEasing.stop();
      this.speedEasing.stop();
      wobble.power = power;
      wobble.speed = speed;
      this.finish();
    } else {
      this.powerEasing.startValue(wobble.power, power - wobble.power, durationFrames);
      this.speedEasing.startValue(wobble.speed, speed - wobble.speed, durationFrames);
    }
  }

  override update(): void {
    super.update();
    if (!this.powerEasing.isRunning) return;
    this.powerEasing.updateValue();
    this.speedEasing.updateValue();
    const { wobble } = this.object.effects as EffectCollection;
    wobble.power = this.powerEasing.value;
    wobble.speed = this.speedEasing.value;
    if (!this.powerEasing.isRunning) this.finish();
  }
}
