/*
 * Sets up the grid control, while its behaviour receives the descriptor and does the work. A new
 * scrollOffsetY marks the whole tree for an update, since scrolling affects the items too.
 */
import { Component_Animator } from "../../animation/Component_Animator";
import { Component_DataGridBehavior } from "../behaviours/Component_DataGridBehavior";
import type { ControlDescriptor } from "./descriptors";
import { Object_UIElement } from "./Object_UIElement";
import { addParentZIndex, markTreeForUpdate, watchFields } from "./watchedFields";

/** Shows a list of any length as a grid. Only the visible items have controls. */
export class Object_DataGrid extends Object_UIElement {
  declare behavior: Component_DataGridBehavior;

  /**
   * Runs once, when the class is defined, so all grids share what is installed on the prototype.
   */
  static {
    addParentZIndex(Object_DataGrid.prototype);
    watchFields(Object_DataGrid.prototype, ["scrollOffsetY"], markTreeForUpdate);
  }

  constructor(descriptor?: ControlDescriptor) {
    super();
    this.scrollOffsetY = 0;
    this.animator = new Component_Animator();
    this.behavior = new Component_DataGridBehavior(descriptor);
    this.sizeToFit = false;
    this.addComponent(this.behavior);
    this.addComponent(this.animator);
  }
}
