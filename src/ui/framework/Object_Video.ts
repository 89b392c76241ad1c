import { Component_Sprite } from "../../components/Component_Sprite";
import { Object_UIElement } from "./Object_UIElement";

/** A movie of the folder "Movies". It takes the size of the video unless it has a fixed one. */
export class Object_Video extends Object_UIElement {
  video: string | null = null;
  loop = true;
  declare visual: Component_Sprite;

  constructor() {
    super();
    this.visual = new Component_Sprite();
    this.addComponent(this.visual);
  }
}
