import type { DistortedObject } from "../components/DisplayObject";
import type { Easing } from "../engine/platform/Easing";
import { LINEAR } from "../engine/platform/Easings";
import { Component_Animation, type Timing } from "./Component_Animation";

/**
 * Base of the animations that change several numbers of an effect side by side. Skipping does not shorten them, and a
 * bundle, which has no effects, leaves them out.
 */
export abstract class Component_EffectAnimation<
  Setting extends string,
> extends Component_Animation<DistortedObject> {
  protected abstract get effect(): Record<Setting, number>;
  /** What leads each number. All take the same time. */
  protected abstract get easings(): Record<Setting, Easing>;

  protected easeTo(targets: Record<Setting, number>, timing: Timing): this {
    this.begin(timing);
    const [durationFrames, type] = timing;
    const { effect, easings } = this;
    const settings = Object.keys(targets) as Setting[];
    const isReached = settings.every((setting) => effect[setting] === targets[setting]);
    if (isReached || this.isInstant(durationFrames)) {
      this.applySettings(targets);
      this.finish();
      return this;
    }
    for (const setting of settings) {
      const value = effect[setting];
      easings[setting].type = type || LINEAR;
      easings[setting].startValue(value, targets[setting] - value, durationFrames);
    }
    return this;
  }

  override end(): void {
    for (const easing of Object.values<Easing>(this.easings)) easing.stop();
    super.end();
  }

  override update(): void {
    super.update();
    let hasArrived = false;
    for (const [setting, easing] of Object.entries<Easing>(this.easings)) {
      if (!easing.isRunning) continue;
      easing.update();
      this.applySettings({ [setting]: easing.value } as Record<Setting, number>);
      hasArrived = !easing.isRunning;
    }
    if (hasArrived) this.finish();
  }

  protected applySettings(settings: Record<Setting, number>): void {
    Object.assign(this.effect, settings);
  }
}
