import { Component_Animator } from "../../animation/Component_Animator";
import type { Component_LayoutBehavior } from "../behaviours/Component_LayoutBehavior";
import { Object_UIElement } from "./Object_UIElement";

/** Base of all layouts. The constructor replaces a width or height of 0 by 1. */
export abstract class Object_LayoutElement extends Object_UIElement {
  declare behavior: Component_LayoutBehavior;

  constructor(behavior: Component_LayoutBehavior, x?: number, y?: number, width?: number, height?: number) {
    super();
    this.dstRect.set(x || 0, y || 0, width || 1, height || 1);
    this.controls = [];
    this.sizeToFit = false;
    this.behavior = behavior;
    this.animator = new Component_Animator();
    this.addComponent(this.behavior);
    this.addComponent(this.animator);
  }
}

/** Returns the number of an orientation: 1 for "vertical", otherwise 0. */
export function orientationOf(name?: string): number {
  return name === "vertical" ? 1 : 0;
}
