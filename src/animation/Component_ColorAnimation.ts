/*
 * Fades all four channels of the object's colour with one easing, which serves as a mixing weight
 * instead of holding a channel value. `start` stores both end colours, each `update` of the base
 * class mixes them into the object's own colour, and the end sets the target exactly.
 */
import { Color, type ColorRecord } from "../engine/platform/Color";
import type { Easing } from "../engine/platform/Easing";
import type { Timing } from "./Component_Animation";
import { Component_EasedAnimation } from "./Component_EasedAnimation";
import { mix } from "./mix";

/** Changes the object's colour gradually. An object without a colour starts with transparent white. */
export class Component_ColorAnimation extends Component_EasedAnimation {
  sourceColor: ColorRecord = new Color();
  targetColor: ColorRecord = new Color();

  constructor(bundle?: object) {
    super();
    if (bundle) this.restore(bundle);
  }

  start(color: ColorRecord, ...timing: Timing): this {
    this.begin(timing);
    const [durationFrames] = timing;
    this.object.color ??= new Color(255, 255, 255, 0);
    const current = this.object.color;
    // Equal colours need no easing, so the animation finishes at once, as it does for an instant
    // duration.
    if (Color.compare(current, color) || this.isInstant(durationFrames)) {
      current.setFromObject(color);
      this.finish();
    } else {
      // `applyEasing` overwrites the object's colour in place, so the start colour needs its own
      // instance to stay fixed.
      this.sourceColor = new Color(current);
      this.targetColor = new Color(color);
      this.easing.startValue(255, -255, durationFrames);
    }
    return this;
  }

  /** Mixes the two colours. The easing's value is the weight of `sourceColor`, which decreases from 255 to 0. */
  protected override applyEasing({ value: weight }: Easing): void {
    const { sourceColor, targetColor } = this;
    const mixed = (channel: keyof ColorRecord) => mix(sourceColor[channel], targetColor[channel], weight);
    this.object.color?.set(mixed("red"), mixed("green"), mixed("blue"), mixed("alpha"));
  }

  protected override onTargetReached(): void {
    this.object.color?.setFromObject(this.targetColor);
    super.onTargetReached();
  }
}
