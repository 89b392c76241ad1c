import { Easing } from "../engine/platform/Easing";
import { Component_Animation, type Timing } from "./Component_Animation";

/** Steps the object's image through a list of names. */
export class Component_ImageAnimation extends Component_Animation {
  /** Eases the place in the list. */
  override easing: Easing = new Easing();
  images: string[] = [];

  /** An empty list leaves the image alone. */
  start(images: string[], ...timing: Timing): void {
    this.begin(timing);
    this.images = images;
    const [durationFrames] = timing;
    this.easing.startValue(0, Math.max(images.length - 1, 0), durationFrames);
  }

  override update(): void {
    super.update();
    if (!this.easing.isRunning) return;
    this.easing.updateValue();
    if (this.images.length > 0) {
      // Easings that overshoot stay on the first or last image.
      const index = Math.min(Math.max(Math.round(this.easing.value), 0), this.images.length - 1);
      this.object.image = this.images[index];
    }
    if (!this.easing.isRunning) this.finish();
  }
}
