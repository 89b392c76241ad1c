import type { Easing } from "../engine/platform/Easing";
import type { Timing } from "./Component_Animation";
import { Component_EasedAnimation } from "./Component_EasedAnimation";

/** Shows the images of a list one after the other. */
export class Component_ImageAnimation extends Component_EasedAnimation {
  images: string[] = [];

  constructor(bundle?: object) {
    super();
    if (bundle) this.restore(bundle);
  }

  /**
   * Starts to show the images of a list. Unlike most animations, this one never ends immediately: a duration of 0
   * counts as 1. An empty list does not change the object's image.
   */
  start(images: string[], ...timing: Timing): this {
    this.begin(timing);
    this.images = images;
    const [durationFrames] = timing;
    this.easing.startValue(0, Math.max(images.length - 1, 0), durationFrames);
    return this;
  }

  /**
   * Shows the image at the index that the easing returns. Some easings go beyond the ends of the list, so the index is
   * limited.
   */
  protected override applyEasing({ value }: Easing): void {
    const index = Math.min(Math.max(Math.round(value), 0), this.images.length - 1);
    this.object.image = this.images[index] ?? this.object.image;
  }
}
