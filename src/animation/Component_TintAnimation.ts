import { Easing } from "../engine/platform/Easing";
import { Tone, type ToneRecord } from "../engine/platform/Tone";
import { Component_Animation, type Timing } from "./Component_Animation";

/** Changes the object's tone. */
export class Component_TintAnimation extends Component_Animation {
  sourceTone: ToneRecord = new Tone();
  targetTone: ToneRecord = new Tone();
  /** The weight of the source tone, from 255 down to 0. */
  override easing: Easing = new Easing();

  start(tone: ToneRecord, ...timing: Timing): void {
    this.begin(timing);
    const [durationFrames] = timing;
    this.object.tone ??= new Tone();
    const current = this.object.tone;
    if (Tone.compare(current, tone) || this.isInstant(durationFrames)) {
      current.setFromObject(tone);
      this.finish();
      return;
    }
    this.sourceTone = new Tone(current);
    this.targetTone = new Tone(tone);
    this.easing.startValue(255, -255, durationFrames);
  }

  override update(): void {
    super.update();
    if (!this.easing.isRunning) return;
    this.easing.updateValue();
    const { sourceTone, targetTone } = this;
    const tone = this.object.tone as Tone;
    const weight = this.easing.value;
    tone.red = mix(sourceTone.red, targetTone.red, weight);
    tone.green = mix(sourceTone.green, targetTone.green, weight);
    tone.blue = mix(sourceTone.blue, targetTone.blue, weight);
    tone.grey = mix(sourceTone.grey, targetTone.grey, weight);
    if (!this.easing.isRunning) this.finish();
  }
}

/** Mixes two channels; a weight of 255 gives the source, 0 the target. Rounds down, also below zero. */
export function mix(source: number, target: number, weight: number): number {
  return Math.floor((source * weight + target * (255 - weight)) / 255);
}
