/*
 * Eases both zoom factors with one two-dimensional easing, or sets them at once if the animation
 * is instant.
 */
import type { Easing } from "../engine/platform/Easing";
import type { Timing } from "./Component_Animation";
import { Component_EasedAnimation } from "./Component_EasedAnimation";

/** Changes the object's zoom factors gradually. A factor of 1 is the original size. */
export class Component_ZoomAnimation extends Component_EasedAnimation {
  start(x: number, y: number, ...timing: Timing): this {
    this.begin(timing);
    const [durationFrames] = timing;
    const { zoom } = this.object;
    if (this.isInstant(durationFrames)) {
      zoom.x = x;
      zoom.y = y;
      this.finish();
    } else {
      // Starts from the current factors, read after `begin`, because the callback of a replaced
      // animation may have changed them.
      this.easing.start(zoom.x, zoom.y, x, y, durationFrames);
    }
    return this;
  }

  protected override applyEasing({ x, y }: Easing): void {
    this.object.zoom.x = x;
    this.object.zoom.y = y;
  }
}
