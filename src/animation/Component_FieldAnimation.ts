import { Easing } from "../engine/platform/Easing";
import { resolvePropertyPath } from "../runtime/propertyPath";
import { Component_Animation, type Timing } from "./Component_Animation";

export const FieldAnimationMethod = {
  /** Writes the eased value to the property. */
  SET: 0,
  /** Adds the eased value to the property in every frame. */
  ADD: 1,
} as const;

/** Eases any numeric property of the object that a property path names. */
export class Component_FieldAnimation extends Component_Animation {
  override easing: Easing = new Easing();
  method: number = FieldAnimationMethod.SET;
  field = "";

  start(value: number, field: string, ...timing: Timing): void {
    this.begin(timing);
    this.field = field;
    const property = resolvePropertyPath(field);
    const [durationFrames] = timing;
    if (this.isInstant(durationFrames)) {
      property?.set(this.object, value);
      this.finish();
    } else {
      const current = Number(property?.get(this.object)) || 0;
      this.easing.startValue(current, value - current, durationFrames);
    }
  }

  override update(): void {
    super.update();
    if (!this.easing.isRunning) return;
    this.easing.updateValue();
    const property = resolvePropertyPath(this.field);
    const base = this.method === FieldAnimationMethod.ADD ? Number(property?.get(this.object)) : 0;
    property?.set(this.object, base + this.easing.value);
    if (!this.easing.isRunning) this.finish();
  }
}
