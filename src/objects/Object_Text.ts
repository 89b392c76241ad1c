import { Component_Animation } from "../animation/Component_Animation";
import { Component_Animator } from "../animation/Component_Animator";
import { DEFAULT_DOMAIN } from "../components/Component_DomainContainer";
import { Component_Sprite } from "../components/Component_Sprite";
import type { Bitmap } from "../engine/graphics/Bitmap";
import { Font } from "../engine/graphics/Font";
import { Mask } from "../engine/graphics/Mask";
import { Color } from "../engine/platform/Color";
import { Rect } from "../engine/platform/Rect";
import { Tone } from "../engine/platform/Tone";
import { Fonts } from "../runtime/Fonts";
import { Component_TextRenderer } from "../text/Component_TextRenderer";
import { Component_TextBehavior } from "../ui/behaviours/Component_TextBehavior";
import { Object_Visual, type VisualData } from "./Object_Visual";

/** A text, drawn into a bitmap of its own whenever text or font change. */
export class Object_Text extends Object_Visual {
  static override objectCodecBlackList = ["parent"];

  bitmap: Bitmap | null = null;
  font: Font = new Font(Fonts.TEXT);
  wordWrap = false;
  domain = DEFAULT_DOMAIN;
  srcRect: Rect = new Rect();
  mask: Mask = new Mask();
  mirror = false;
  text_: unknown = "";
  /** Whether text codes are understood. */
  formatting = false;
  /** Lets the size follow the text, on both axes or on those that are set. */
  sizeToFit?: boolean | { horizontal?: boolean; vertical?: boolean };
  angle = 0;
  tone: Tone = new Tone();
  color: Color = new Color(255, 255, 255, 0);
  /** Measures and draws for `behavior`; it is not a component and never updated. */
  textRenderer: Component_TextRenderer = new Component_TextRenderer();
  animator: Component_Animator = new Component_Animator();
  visual: Component_Sprite = new Component_Sprite(false);
  behavior: Component_TextBehavior = new Component_TextBehavior();

  constructor(data?: VisualData | null) {
    super(data);
    this.textRenderer.object = this;
    this.addComponent(this.visual);
    this.addComponent(this.behavior);
    this.addComponent(this.animator);
    this.componentsFromDataBundle(data ?? undefined);
  }

  /** A plain or a localizable text. */
  get text(): unknown {
    return this.text_;
  }

  set text(text: unknown) {
    this.text_ = text;
  }

  override restore(bundle: Record<string, unknown>): void {
    const { srcRect, mask, ...fields } = bundle;
    super.restore(fields);
    if (srcRect) this.srcRect = Rect.fromObject(srcRect as Rect);
    if (mask) this.mask = new Mask(mask);
  }

  toDataBundle(): Record<string, unknown> {
    const { dstRect, srcRect, opacity, origin, offset, anchor, zIndex, motionBlur, zoom, angle, mirror } =
      this;
    const components = this.componentsToDataBundle(Component_Animation);
    return {
      ...{
        components,
        dstRect,
        srcRect,
        opacity,
        origin,
        offset,
        anchor,
        zIndex,
        mask: this.mask.toDataBundle(),
      },
      ...{ motionBlur, zoom, angle, mirror, text: this.text, formatting: this.formatting },
    };
  }
}
