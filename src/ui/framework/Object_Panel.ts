import { Component_Quad } from "../../components/Component_Quad";
import { Component_PanelBehavior } from "../behaviours/Component_PanelBehavior";
import { Object_UIElement } from "./Object_UIElement";

/** Coloured rectangle. A modal panel blocks all input for the controls beneath it. */
export class Object_Panel extends Object_UIElement {
  declare visual: Component_Quad;
  modal = false;

  constructor(x?: number, y?: number, width?: number, height?: number) {
    super();
    this.dstRect.set(x || 0, y || 0, width || 100, height || 100);
    this.visual = new Component_Quad();
    this.addComponent(this.visual);
    this.addComponent(new Component_PanelBehavior());
  }
}
