import { Easing } from "../engine/platform/Easing";
import { Component_Animation, type Timing } from "./Component_Animation";

/** Fades the object's opacity. */
export class Component_BlendAnimation extends Component_Animation {
  override easing: Easing = new Easing();

  start(opacity: number, ...timing: Timing): void {
    this.begin(timing);
    const { object } = this;
    const [durationFrames] = timing;
    if (object.opacity === opacity || this.isInstant(durationFrames)) {
      object.opacity = opacity;
      this.finish();
    } else {
      this.easing.startValue(object.opacity, opacity - object.opacity, durationFrames);
    }
  }

  override update(): void {
    super.update();
    if (!this.easing.isRunning) return;
    this.easing.updateValue();
    this.object.opacity = this.easing.value;
    if (this.easing.isRunning) return;
    this.object.opacity = Math.round(this.object.opacity);
    this.finish();
  }
}
