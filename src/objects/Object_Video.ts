import { Component_Animation } from "../animation/Component_Animation";
import { Component_Animator } from "../animation/Component_Animator";
import { DEFAULT_DOMAIN } from "../components/Component_DomainContainer";
import { Component_Sprite } from "../components/Component_Sprite";
import { Mask } from "../engine/graphics/Mask";
import { Color } from "../engine/platform/Color";
import { Rect } from "../engine/platform/Rect";
import { Tone } from "../engine/platform/Tone";
import { Object_Visual, type VisualData } from "./Object_Visual";

/** A movie on the stage; it starts when `video` gets a name. */
export class Object_Video extends Object_Visual {
  static override objectCodecBlackList = ["parent"];

  srcRect: Rect = new Rect();
  mask: Mask = new Mask();
  mirror = false;
  domain = DEFAULT_DOMAIN;
  /** Name of a file in "Movies"; an empty one shows nothing. */
  video = "";
  loop = false;
  angle = 0;
  tone: Tone = new Tone();
  color: Color = new Color(255, 255, 255, 0);
  animator: Component_Animator = new Component_Animator();
  visual: Component_Sprite = new Component_Sprite();

  constructor(data?: VisualData | null) {
    super(data);
    this.addComponent(this.visual);
    this.addComponent(this.animator);
    this.componentsFromDataBundle(data ?? undefined);
  }

  toDataBundle(): Record<string, unknown> {
    const { visible, dstRect, srcRect, opacity, origin, zIndex, motionBlur, zoom, angle } = this;
    const { anchor, offset, mirror, video, loop } = this;
    const components = this.componentsToDataBundle(Component_Animation);
    return {
      ...{ components, visible, dstRect, srcRect, opacity, origin, zIndex, mask: this.mask.toDataBundle() },
      ...{ motionBlur, zoom, angle, anchor, offset, mirror, video, loop },
    };
  }
}
