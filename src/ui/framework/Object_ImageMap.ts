import { Component_Animator } from "../../animation/Component_Animator";
import { Component_ImageMap } from "../../components/Component_ImageMap";
import type { ImageMapEntry } from "../../components/ImageMapEntry";
import { Object_UIElement } from "./Object_UIElement";

/** Image with hotspots that run actions of the user interface. */
export class Object_ImageMap extends Object_UIElement {
  static override objectCodecBlackList = ["parent", "target", "styles", "activeStyles", "parentsByStyle"];

  /** Image names, in this order: background, hovered, unselected, selected, selected and hovered. */
  images: (string | null | undefined)[] = [];
  hotspots: ImageMapEntry[] = [];
  declare visual: Component_ImageMap;

  constructor() {
    super();
    this.animator = new Component_Animator();
    this.visual = new Component_ImageMap();
    this.addComponent(this.animator);
    this.addComponent(this.visual);
  }
}
