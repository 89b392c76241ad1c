import type { EffectCollection } from "../engine/graphics/EffectCollection";
import { Easing } from "../engine/platform/Easing";
import { Component_Animation, LINEAR, type Timing } from "./Component_Animation";

/** Changes the block size of the object's pixelation, in pixels. Skipping does not shorten it. */
export class Component_PixelateAnimation extends Component_Animation {
  widthEasing: Easing = new Easing();
  heightEasing: Easing = new Easing();

  start(width: number, height: number, ...timing: Timing): void {
    this.begin(timing);
    const [durationFrames, easing] = timing;
    this.widthEasing.type = easing || LINEAR;
    this.heightEasing.type = easing || LINEAR;
    const { pixelate } = this.object.effects as EffectCollection;
    const isReached = pixelate.width === width && pixelate.height === height;
    if (isReached || this.isInstant(durationFrames)) {
      this.widthEasing.stop();
      this.heightEasing.stop();
      pixelate.width = width;
      pixelate.height = height;
      this.finish();
    } else {
      this.widthEasing.startValue(pixelate.width, width - pixelate.width, durationFrames);
      this.heightEasing.startValue(pixelate.height, height - pixelate.height, durationFrames);
    }
  }

  override update(): void {
    super.update();
    if (!this.widthEasing.isRunning) return;
    this.widthEasing.updateValue();
    this.heightEasing.updateValue();
    const { pixelate } = this.object.effects as EffectCollection;
    pixelate.width = this.widthEasing.value;
    pixelate.height = this.heightEasing.value;
    if (!this.widthEasing.isRunning) this.finish();
  }
}
