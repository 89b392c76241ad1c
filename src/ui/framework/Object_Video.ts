import { Component_Sprite } from "../../components/Component_Sprite";
import { Object_UIElement } from "./Object_UIElement";

/** Shows a movie from the folder "Movies". The movie determines the size, unless `fixedSize` is set. */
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
