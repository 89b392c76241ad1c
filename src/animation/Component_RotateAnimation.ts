import { Easing } from "../engine/platform/Easing";
import { GameManager } from "../services";
import { Component_Animation, type Timing } from "./Component_Animation";

/** Turns the object about its anchor, in degrees. */
export class Component_RotateAnimation extends Component_Animation {
  override easing: Easing = new Easing();

  rotateTo(angle: number, ...timing: Timing): void {
    this.turn(angle - (this.object.angle ?? 0), ...timing);
  }

  /** Turns by `speed` degrees a frame; direction 1 toward smaller angles. */
  rotate(direction: number, speed: number, ...timing: Timing): void {
    const [durationFrames] = timing;
    this.turn((direction === 1 ? -speed : speed) * durationFrames, ...timing);
  }

  override update(): void {
    super.update();
    if (!this.easing.isRunning) return;
    this.easing.updateValue();
    this.object.angle = this.easing.value;
    if (!this.easing.isRunning) this.arrive();
  }

  /** Jumps to the end; rotations shorter than the skip time run on. */
  override skip(): void {
    const { easing } = this;
    if (!easing.isRunning || easing.duration < GameManager.tempSettings.skipTime) return;
    easing.stop();
    this.object.angle = easing.valueStart + easing.distance;
    this.arrive();
  }

  private turn(distance: number, ...timing: Timing): void {
    this.begin(timing);
    const [durationFrames] = timing;
    const angle = this.object.angle ?? 0;
    // Unlike other animations, a rotation does not run at all while the game skips.
    if (!durationFrames || GameManager.tempSettings.skip) {
      this.object.angle = angle + distance;
      this.finish();
    } else {
      this.easing.startValue(angle, distance, durationFrames);
    }
  }

  private arrive(): void {
    this.object.angle = Math.round(this.object.angle ?? 0);
    this.finish();
  }
}
