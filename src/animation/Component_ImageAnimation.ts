import type { Easing } from "../engine/platform/Easing";
import type { Timing } from "./Component_Animation";
import { Component_EasedAnimation } from "./Component_EasedAnimation";

/** Steps the object's image through a list of names. */
export class Component_ImageAnimation extends Component_EasedAnimation {
  images: string[] = [];

  /** An empty list leaves the image alone. */
  start(images: string[], ...timing: Timing): this {
    this.begin(timing);
    this.images = images;
    const [durationFrames] = timing;
    this.easing.startValue(0, Math.max(images.length - 1, 0), durationFrames);
    return this;
  }

  /** The easing leads the place in the list; one that overshoots stays on the first or last image. */
  protected override applyEasing({ value }: Easing): void {
    const place = Math.min(Math.max(Math.round(value), 0), this.images.length - 1);
    this.object.image = this.images[place] ?? this.object.image;
  }
}
