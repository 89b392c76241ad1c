import type { Easing } from "../engine/platform/Easing";
import { resolvePropertyPath } from "../runtime/propertyPath";
import type { Timing } from "./Component_Animation";
import { Component_EasedAnimation } from "./Component_EasedAnimation";

export const FieldAnimationMethod = {
  /** Writes the eased value to the property. */
  SET: 0,
  /** Adds the eased value to the property in every frame. */
  ADD: 1,
} as const;

/** Animates a numeric property of the object. `field` is the property's path. */
export class Component_FieldAnimation extends Component_EasedAnimation {
  method: number = FieldAnimationMethod.SET;
  field = "";

  constructor(bundle?: object) {
    super();
    if (bundle) this.restore(bundle);
  }

  start(value: number, field: string, ...timing: Timing): this {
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
    return this;
  }

  protected override applyEasing({ value }: Easing): void {
    const property = resolvePropertyPath(this.field);
    const base = this.method === FieldAnimationMethod.ADD ? Number(property?.get(this.object)) : 0;
    property?.set(this.object, base + value);
  }
}
