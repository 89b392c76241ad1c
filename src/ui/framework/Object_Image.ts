import { Component_Sprite } from "../../components/Component_Sprite";
import { picturePath } from "../../runtime/picturePath";
import { Object_UIElement } from "./Object_UIElement";
import { showBitmap } from "./showBitmap";

/** Shows an image. A name with "$" refers to an image that the game has created, such as a snapshot. */
export class Object_Image extends Object_UIElement {
  declare visual: Component_Sprite;

  constructor(image = "", imageHandling?: number, imageFolder?: string) {
    super();
    showBitmap(this, picturePath(image, imageFolder), imageHandling);
    this.visual = new Component_Sprite();
    this.addComponent(this.visual);
  }
}
