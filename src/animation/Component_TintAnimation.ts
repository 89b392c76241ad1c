import { Easing } from "../engine/platform/Easing";
import type { EasingDescriptor } from "../engine/platform/Easings";
import { Tone } from "../engine/platform/Tone";
import { type AnimationCallback, Component_Animation, LINEAR } from "./Component_Animation";

type ToneValues = Pick<Tone, "red" | "green" | "blue" | "grey">;

/** Changes the object's tone. */
export class Component_TintAnimation extends Component_Animation {
  sourceTone: ToneValues = new Tone();
  targetTone: ToneValues = new Tone();
  /** The weight of the source tone, from 255 down to 0. */
  override easing: Easing = new Easing();

  start(
    tone: ToneValues,
    durationFrames: number,
    easing?: EasingDescriptor | null,
    callback?: AnimationCallback | null,
  ): void {
    this.callback = callback ?? null;
    this.object.tone ??= new Tone();
    const current = this.object.tone;
    if (isSameTone(current, tone) || this.isInstant(durationFrames)) {
      this.easing.stop();
      current.setFromObject(tone);
      this.finish();
      return;
    }
    this.sourceTone = new Tone(current);
    this.targetTone = new Tone(tone);
    this.easing.type = easing ?? LINEAR;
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

function isSameTone(a: ToneValues, b: ToneValues): boolean {
  return a.red === b.red && a.green === b.green && a.blue === b.blue && a.grey === b.grey;
}
