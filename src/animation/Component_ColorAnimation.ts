import { Color, type ColorRecord } from "../engine/platform/Color";
import { Easing } from "../engine/platform/Easing";
import { Component_Animation, type Timing } from "./Component_Animation";
import { mix } from "./Component_TintAnimation";

/** Blends the object's colour toward another one. An object without a colour gets a transparent white one. */
export class Component_ColorAnimation extends Component_Animation {
  /** The weight of the source colour, from 255 down to 0. */
  override easing: Easing = new Easing();
  sourceColor: ColorRecord = new Color();
  targetColor: ColorRecord = new Color();

  start(color: ColorRecord, ...timing: Timing): void {
    this.begin(timing);
    const [durationFrames] = timing;
    this.object.color ??= new Color(255, 255, 255, 0);
    const current = this.object.color;
    if (Color.compare(current, color) || this.isInstant(durationFrames)) {
      current.setFromObject(color);
      this.finish();
      return;
    }
    this.sourceColor = new Color(current);
    this.targetColor = new Color(color);
    this.easing.startValue(255, -255, durationFrames);
  }

  override update(): void {
    super.update();
    if (!this.easing.isRunning) return;
    this.easing.updateValue();
    const { sourceColor, targetColor } = this;
    const color = this.object.color as Color;
    const weight = this.easing.value;
    color.red = mix(sourceColor.red, targetColor.red, weight);
    color.green = mix(sourceColor.green, targetColor.green, weight);
    color.blue = mix(sourceColor.blue, targetColor.blue, weight);
    color.alpha = mix(sourceColor.alpha, targetColor.alpha, weight);
    if (this.easing.isRunning) return;
    color.setFromObject(targetColor);
    this.finish();
  }
}
