import { Component_Frame } from "../behaviours/Component_Frame";
import { Object_UIElement } from "./Object_UIElement";

/** Border of a window or box, drawn with a skin image. */
export class Object_Frame extends Object_UIElement {
  declare visual: Component_Frame;
  /** Skin images for the view states, if the frame has a hotspot component. */
  images?: (string | null)[];

  constructor(skin: string | null = null) {
    super();
    this.image = skin;
    this.visual = new Component_Frame();
    this.frameThickness = 16;
    this.frameCornerSize = 16;
    this.addComponent(this.visual);
  }
}
