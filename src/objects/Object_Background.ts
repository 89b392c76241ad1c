import { Component_Animation } from "../animation/Component_Animation";
import { Component_Animator } from "../animation/Component_Animator";
import { Component_TilingPlane } from "../components/Component_TilingPlane";
import type { Looping } from "../components/Component_TilingSprite";
import type { Bitmap } from "../engine/graphics/Bitmap";
import { Mask } from "../engine/graphics/Mask";
import type { Color } from "../engine/platform/Color";
import { Rect } from "../engine/platform/Rect";
import { Tone } from "../engine/platform/Tone";
import { Object_Visual, type VisualData } from "./Object_Visual";

/** A picture on one of the background layers; it can repeat endlessly (`visual.looping`). */
export class Object_Background extends Object_Visual {
  static override objectCodecBlackList = ["parent"];

  srcRect: Rect = new Rect();
  mask: Mask = new Mask();
  angle = 0;
  mirror = false;
  /** Name of a file in "Graphics/Backgrounds". */
  image: string | null = "";
  bitmap: Bitmap | null = null;
  tone: Tone = new Tone();
  /** Only from the first colour animation on. */
  color?: Color;
  animator: Component_Animator = new Component_Animator();
  visual: Component_TilingPlane = new Component_TilingPlane();

  constructor(_parent?: unknown, data?: VisualData | null) {
    super(data);
    this.zIndex = 0;
    this.visual.imageFolder = "Graphics/Backgrounds";
    this.addComponent(this.visual);
    this.addComponent(this.animator);
    this.componentsFromDataBundle(data ?? undefined);
  }

  override restore(bundle: Record<string, unknown>): void {
    const { srcRect, mask, looping, ...fields } = bundle;
    super.restore(fields);
    if (srcRect) this.srcRect = Rect.fromObject(srcRect as Rect);
    if (mask) this.mask = new Mask(mask);
    if (looping) this.visual.looping = looping as Looping;
  }

  toDataBundle(): Record<string, unknown> {
    const { dstRect, srcRect, opacity, origin, zIndex, motionBlur, zoom, angle, anchor, offset } = this;
    const { mirror, tone, image } = this;
    const components = this.componentsToDataBundle(Component_Animation);
    return {
      ...{
        dstRect,
        srcRect,
        opacity,
        origin,
        zIndex,
        mask: this.mask.toDataBundle(),
        motionBlur,
        zoom,
        angle,
      },
      ...{ anchor, offset, mirror, tone, image, looping: this.visual.looping, components },
    };
  }
}
