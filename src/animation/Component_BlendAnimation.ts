import { Easing } from "../engine/platform/Easing";
import { Component_Animation, LINEAR, type Timing } from "./Component_Animation";

/** Fades the object's opacity. */
export class Component_BlendAnimation extends Component_Animation {
  override easing: Easing = new Easing();

  /** A blend that is still running ends where it is, and calls back, before the new one begins. */
  start(opacity: number, ...[durationFrames, easing, callback]: Timing): void {
    if (this.easing.isRunning) this.endRunning();
    this.callback = callback ?? null;
    this.easing.type = easing ?? LINEAR;
    const { object } = this;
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

  private endRunning(): void {
    this.easing.isRunning = false;
    this.finish();
    // The animator's handler has just taken this component off its object.
    this.object.addComponent(this);
  }
}
