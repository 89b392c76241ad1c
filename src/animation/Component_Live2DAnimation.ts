/*
 * Eases one named model parameter from its current value to a target. The name is kept in a field
 * because later updates receive only the easing.
 */
import type { DisplayObject } from "../components/DisplayObject";
import type { Easing } from "../engine/platform/Easing";
import type { Timing } from "./Component_Animation";
import { Component_EasedAnimation } from "./Component_EasedAnimation";

interface ModelHost extends DisplayObject {
  visual?: DisplayObject["visual"] & {
    l2dObject?: { getParameter(name: string): number; setParameter(name: string, value: number): void };
  };
}

/** Changes a parameter of the object's Live2D model gradually. */
export class Component_Live2DAnimation extends Component_EasedAnimation<ModelHost> {
  param = "";

  constructor(bundle?: object) {
    super();
    if (bundle) this.restore(bundle);
  }

  start(param: string, value: number, ...timing: Timing): this {
    this.begin(timing);
    // Set before `easeTo`, which may call `applyEasing` immediately.
    this.param = param;
    // Without a model the start value is 0, and `applyEasing` writes nothing while the easing
    // still runs to its end.
    const current = this.object.visual?.l2dObject?.getParameter(param) ?? 0;
    return this.easeTo(current, value, timing);
  }

  protected override applyEasing({ value }: Easing): void {
    this.object.visual?.l2dObject?.setParameter(this.param, value);
  }
}
