import type { Easing } from "../engine/platform/Easing";
import { GameManager } from "../services";
import type { Timing } from "./Component_Animation";
import { Component_EasedAnimation } from "./Component_EasedAnimation";

/** Rotates the object around its anchor. Angles are in degrees. */
export class Component_RotateAnimation extends Component_EasedAnimation {
  rotateTo(angle: number, ...timing: Timing): this {
    this.begin(timing);
    return this.rotateBy(angle - (this.object.angle ?? 0), timing);
  }

  /** Rotates the object by `speed` degrees per frame. Direction 1 decreases the angle. */
  rotate(direction: number, speed: number, ...timing: Timing): this {
    this.begin(timing);
    const [durationFrames] = timing;
    return this.rotateBy((direction === 1 ? -speed : speed) * durationFrames, timing);
  }

  /** Jumps to the final angle, unless the rotation takes fewer frames than `tempSettings.skipTime`. */
  override skip(): void {
    const { easing } = this;
    if (!easing.isRunning || easing.duration < GameManager.tempSettings.skipTime) return;
    easing.stop();
    this.object.angle = easing.valueStart + easing.distance;
    this.onTargetReached();
  }

  private rotateBy(distance: number, [durationFrames]: Timing): this {
    const angle = this.object.angle ?? 0;
    // During a skip, a new rotation ends immediately, whatever the skip duration is.
    if (this.isInstant(durationFrames, GameManager.tempSettings.skip)) {
      this.object.angle = angle + distance;
      this.finish();
    } else {
      this.easing.startValue(angle, distance, durationFrames);
    }
    return this;
  }

  protected override applyEasing({ value }: Easing): void {
    this.object.angle = value;
  }

  protected override onTargetReached(): void {
    this.object.angle = Math.round(this.object.angle ?? 0);
    super.onTargetReached();
  }
}
