/*
 * Combines a bitmap, a sprite that draws it and a behaviour for the button states. The constructor
 * loads one image only and leaves `images` unset, so image names for the states have to be
 * assigned afterwards.
 */
import { Component_Sprite } from "../../components/Component_Sprite";
import { ImageHandling } from "../../engine/platform/enumerations";
import { picturePath } from "../../runtime/picturePath";
import { Component_HotspotBehavior } from "../behaviours/Component_HotspotBehavior";
import { Object_UIElement } from "./Object_UIElement";
import { showBitmap } from "./showBitmap";

/** Button with images for its states. */
export class Object_Hotspot extends Object_UIElement {
  declare behavior: Component_HotspotBehavior;
  declare visual: Component_Sprite;
  /** Image names, in order: fallback (also while disabled), hovered, selected, selected and hovered, unselected. */
  images?: (string | null)[];

  constructor(image = "", imageHandling: number = ImageHandling.HALF_IMAGE_HEIGHT, imageFolder?: string) {
    super();
    this.imageHandling = imageHandling;
    // The handling is passed on here and also kept on the control above, so both have the same
    // value from the start.
    showBitmap(this, picturePath(image, imageFolder), imageHandling);
    this.visual = new Component_Sprite();
    this.behavior = new Component_HotspotBehavior();
    this.addComponent(this.behavior);
    this.addComponent(this.visual);
  }
}
