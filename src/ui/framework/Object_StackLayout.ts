/*
 * Passes the orientation to the behaviour as a number, 1 for "vertical" and 0 for other names or
 * none. The control itself keeps the scroll offset, and a change of it marks the whole tree for an
 * update.
 */
import { Component_StackLayoutBehavior } from "../behaviours/Component_StackLayoutBehavior";
import { Object_LayoutElement, orientationOf } from "./Object_LayoutElement";
import { addParentZIndex, markTreeForUpdate, watchFields } from "./watchedFields";

/** Layout that positions its children side by side or one below the other. */
export class Object_StackLayout extends Object_LayoutElement {
  declare behavior: Component_StackLayoutBehavior;

  static {
    addParentZIndex(Object_StackLayout.prototype);
    watchFields(Object_StackLayout.prototype, ["scrollOffsetY"], markTreeForUpdate);
  }

  constructor(x?: number, y?: number, width?: number, height?: number, orientation?: string) {
    super(new Component_StackLayoutBehavior(orientationOf(orientation)), x, y, width, height);
    this.scrollOffsetY = 0;
  }

  /**
   * Read from the behaviour, so there is no second copy.
   */
  get orientation(): number {
    return this.behavior.orientation;
  }
}
