import { Component_Frame } from "../behaviours/Component_Frame";
import { Object_UIElement } from "./Object_UIElement";

/** The border of a window or box, cut from a skin picture. */
export class Object_Frame extends Object_UIElement {
  declare visual: Component_Frame;
  /** For a hotspot on the frame: a skin for each of its states. */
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
