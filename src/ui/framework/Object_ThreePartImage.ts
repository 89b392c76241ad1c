/*
 * Combines a hotspot for input with a component that draws the skin in three parts, and attaches
 * both while the control is constructed.
 */
import { Component_HotspotBehavior } from "../behaviours/Component_HotspotBehavior";
import { Component_ThreePartImage } from "../behaviours/Component_ThreePartImage";
import { Object_UIElement } from "./Object_UIElement";

/** Clickable bar, drawn with a skin image whose middle part is stretched. */
export class Object_ThreePartImage extends Object_UIElement {
  declare visual: Component_ThreePartImage;
  hotspot: Component_HotspotBehavior = new Component_HotspotBehavior();
  images?: (string | null)[];
  firstPartSize?: number;
  middlePartSize?: number;
  lastPartSize?: number;

  constructor(skin: string | null = null) {
    super();
    // `image` is a watched field of the base class, so setting the skin also requests an update.
    this.image = skin;
    this.visual = new Component_ThreePartImage();
    this.addComponent(this.hotspot);
    this.addComponent(this.visual);
  }
}
