import { Component_Animator } from "../animation/Component_Animator";
import { DEFAULT_DOMAIN } from "../components/Component_DomainContainer";
import { Component_Sprite } from "../components/Component_Sprite";
import type { Bitmap } from "../engine/graphics/Bitmap";
import { Font } from "../engine/graphics/Font";
import { Fonts } from "../runtime/Fonts";
import { Component_TextRenderer } from "../text/Component_TextRenderer";
import { Component_TextBehavior } from "../ui/behaviours/Component_TextBehavior";
import { Object_Visual, type ObjectData } from "./Object_Visual";

/** A text, drawn into a bitmap of its own whenever text or font change. */
export class Object_Text extends Object_Visual {
  static override bundledFields = [...Object_Visual.bundledFields, "origin", "text", "formatting"];

  bitmap: Bitmap | null = null;
  font: Font = new Font(Fonts.TEXT);
  wordWrap = false;
  domain = DEFAULT_DOMAIN;
  text_: unknown = "";
  /** Whether text codes are understood. */
  formatting = false;
  /** Lets the size follow the text, on both axes or on those that are set. */
  sizeToFit?: boolean | { horizontal?: boolean; vertical?: boolean };
  /** Measures and draws for `behavior`; it is not a component and never updated. */
  textRenderer: Component_TextRenderer = new Component_TextRenderer();
  animator: Component_Animator = new Component_Animator();
  visual: Component_Sprite = new Component_Sprite(false);
  behavior: Component_TextBehavior = new Component_TextBehavior();

  constructor(data?: ObjectData | null) {
    super(data);
    this.textRenderer.object = this;
    this.addComponent(this.visual);
    this.addComponent(this.behavior);
    this.addComponent(this.animator);
    this.componentsFromDataBundle(data);
  }

  /** A plain or a localizable text. */
  get text(): unknown {
    return this.text_;
  }

  set text(text: unknown) {
    this.text_ = text;
  }
}
