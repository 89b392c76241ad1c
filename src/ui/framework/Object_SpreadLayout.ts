/*
 * Turns the orientation name into a number and leaves it to the behaviour, from which the getter
 * reads it back.
 */
import { Component_SpreadLayoutBehavior } from "../behaviours/Component_SpreadLayoutBehavior";
import { Object_LayoutElement, orientationOf } from "./Object_LayoutElement";

/** Layout that positions its children at even distances. */
export class Object_SpreadLayout extends Object_LayoutElement {
  /**
   * Only narrows the type. A real field could reset the behaviour that the base constructor has
   * set.
   */
  declare behavior: Component_SpreadLayoutBehavior;

  constructor(x?: number, y?: number, width?: number, height?: number, orientation?: string) {
    super(new Component_SpreadLayoutBehavior(orientationOf(orientation)), x, y, width, height);
  }

  get orientation(): number {
    return this.behavior.orientation;
  }
}
