import type { DistortedObject } from "../components/DisplayObject";
import type { Easing } from "../engine/platform/Easing";
import { LINEAR } from "../engine/platform/Easings";
import { Component_Animation, type Timing } from "./Component_Animation";

/**
 * Base class of animations that change several settings of an effect at the same time. Skipping does not shorten these
 * animations once they are running. The object's `toDataBundle` omits these animations, but saved games contain them.
 */
export abstract class Component_EffectAnimation<
  Setting extends string,
> extends Component_Animation<DistortedObject> {
  protected abstract get effect(): Record<Setting, number>;
  /** Easing of each setting. All easings have the same duration. */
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
    let isComplete = false;
    for (const [setting, easing] of Object.entries<Easing>(this.easings)) {
      if (!easing.isRunning) continue;
      easing.update();
      this.applySettings({ [setting]: easing.value } as Record<Setting, number>);
      isComplete = !easing.isRunning;
    }
    if (isComplete) this.finish();
  }

  protected applySettings(settings: Record<Setting, number>): void {
    Object.assign(this.effect, settings);
  }
}
