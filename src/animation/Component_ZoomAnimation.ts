import { Easing } from "../engine/platform/Easing";
import { Component_Animation, type Timing } from "./Component_Animation";

/** Changes the object's zoom factors; 1 is unchanged size. */
export class Component_ZoomAnimation extends Component_Animation {
  override easing: Easing = new Easing();

  start(x: number, y: number, ...timing: Timing): void {
    this.begin(timing);
    const [durationFrames] = timing;
    const { zoom } = this.object;
    if (this.isInstant(durationFrames)) {
      zoom.x = x;
      zoom.y = y;
      this.finish();
    } else {
      this.easing.start(zoom.x, zoom.y, x, y, durationFrames);
    }
  }

  override update(): void {
    super.update();
    if (!this.easing.isRunning) return;
    this.easing.updatePosition();
    this.object.zoom.x = this.easing.x;
    this.object.zoom.y = this.easing.y;
    if (!this.easing.isRunning) this.finish();
  }
}
