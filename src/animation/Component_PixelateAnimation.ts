/*
 * Eases the width and height of the object's pixelation blocks, with one easing for each
 * dimension. `start` hands both targets to the inherited `easeTo`, and the two getters supply the
 * effect to change and the easings to use.
 */
import { Easing } from "../engine/platform/Easing";
import type { Timing } from "./Component_Animation";
import { Component_EffectAnimation } from "./Component_EffectAnimation";

/**
 * Changes the block size of the object's pixelation gradually. Sizes are in pixels. At a size of 0, the effect is
 * disabled.
 */
export class Component_PixelateAnimation extends Component_EffectAnimation<"width" | "height"> {
  widthEasing: Easing = new Easing();
  heightEasing: Easing = new Easing();

  constructor(bundle?: object) {
    super();
    if (bundle) this.restore(bundle);
  }

  start(width: number, height: number, ...timing: Timing): this {
    return this.easeTo({ width, height }, timing);
  }

  protected override applySettings(size: Record<"width" | "height", number>): void {
    super.applySettings(size);
    const { pixelate } = this.object.effects;
    // One positive size is enough, so 8 × 0 stays enabled and 0 × 0 turns the effect off.
    pixelate.enabled = pixelate.width > 0 || pixelate.height > 0;
  }

  protected override get effect(): Record<"width" | "height", number> {
    return this.object.effects.pixelate;
  }

  protected override get easings(): Record<"width" | "height", Easing> {
    return { width: this.widthEasing, height: this.heightEasing };
  }
}
