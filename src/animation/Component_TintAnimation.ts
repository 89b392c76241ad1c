/*
 * Blends the object's tone from its current value to a target. `start` stores both ends and runs a
 * single easing, whose value weights them in `applyEasing`.
 */
import type { Easing } from "../engine/platform/Easing";
import { Tone, type ToneRecord } from "../engine/platform/Tone";
import type { Timing } from "./Component_Animation";
import { Component_EasedAnimation } from "./Component_EasedAnimation";
import { mix } from "./mix";

export class Component_TintAnimation extends Component_EasedAnimation {
  sourceTone: ToneRecord = new Tone();
  targetTone: ToneRecord = new Tone();

  constructor(bundle?: object) {
    super();
    if (bundle) this.restore(bundle);
  }

  start(tone: ToneRecord, ...timing: Timing): this {
    this.begin(timing);
    const [durationFrames] = timing;
    this.object.tone ??= new Tone();
    const current = this.object.tone;
    // With equal tones there is nothing to blend, so the animation ends here whatever its
    // duration.
    if (Tone.compare(current, tone) || this.isInstant(durationFrames)) {
      current.setFromObject(tone);
      this.finish();
    } else {
      this.sourceTone = new Tone(current);
      this.targetTone = new Tone(tone);
      // After one of three linear frames the weight is 255 - 85 = 170, so a red going from 0 to
      // -100 is a third of the way, near -33.
      this.easing.startValue(255, -255, durationFrames);
    }
    return this;
  }

  /** Mixes the two tones. The easing's value is the weight of `sourceTone`, which decreases from 255 to 0. */
  protected override applyEasing({ value: weight }: Easing): void {
    const { sourceTone, targetTone } = this;
    const mixed = (channel: keyof ToneRecord) => mix(sourceTone[channel], targetTone[channel], weight);
    this.object.tone?.set(mixed("red"), mixed("green"), mixed("blue"), mixed("grey"));
  }
}
