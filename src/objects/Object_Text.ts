import { Component_Animator } from "../animation/Component_Animator";
import { DEFAULT_DOMAIN } from "../components/Component_DomainContainer";
import { Component_Sprite } from "../components/Component_Sprite";
import type { Bitmap } from "../engine/graphics/Bitmap";
import { Font } from "../engine/graphics/Font";
import { Fonts } from "../runtime/Fonts";
import { Component_TextRenderer } from "../text/Component_TextRenderer";
import { Component_TextBehavior } from "../ui/behaviours/Component_TextBehavior";
import { Object_Visual, type ObjectData } from "./Object_Visual";

/** Text on the stage. It is drawn into its own bitmap when the text or the font changes. */
export class Object_Text extends Object_Visual {
  static override bundledFields = [...Object_Visual.bundledFields, "origin", "text", "formatting"];

  bitmap: Bitmap | null = null;
  font: Font = new Font(Fonts.TEXT);
  wordWrap = false;
  domain = DEFAULT_DOMAIN;
  text_: unknown = "";
  /** If true, text codes in the text are interpreted. */
  formatting = false;
  /** Adapts the size to the text: true for both axes, or a value for each axis. */
  sizeToFit?: boolean | { horizontal?: boolean; vertical?: boolean };
  /** Measures and draws the text. Not in `components`, because `behavior` calls the renderer when necessary. */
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

  /** Plain or localizable text. */
  get text(): unknown {
    return this.text_;
  }

  set text(text: unknown) {
    this.text_ = text;
  }
}
