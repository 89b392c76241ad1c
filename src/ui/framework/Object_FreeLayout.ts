/*
 * Joins the layout base, which sets the frame and adds the components, with the behaviour for free
 * positions; the class itself only adds its z-index handling to the prototype.
 */
import { Component_FreeLayoutBehavior } from "../behaviours/Component_FreeLayoutBehavior";
import { Object_LayoutElement } from "./Object_LayoutElement";
import { addParentZIndex } from "./watchedFields";

/** Layout whose children usually keep the positions from their descriptors. */
export class Object_FreeLayout extends Object_LayoutElement {
  static {
    addParentZIndex(Object_FreeLayout.prototype);
  }

  constructor(x?: number, y?: number, width?: number, height?: number) {
    super(new Component_FreeLayoutBehavior(), x, y, width, height);
  }
}
