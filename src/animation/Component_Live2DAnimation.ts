import type { DisplayObject } from "../components/DisplayObject";
import { Easing } from "../engine/platform/Easing";
import { Component_Animation, type Timing } from "./Component_Animation";

interface ModelHost extends DisplayObject {
  visual?: DisplayObject["visual"] & {
    l2dObject: { getParameter(name: string): number; setParameter(name: string, value: number): void };
  };
}

/** Changes one named parameter of the object's Live2D model. */
export class Component_Live2DAnimation extends Component_Animation<ModelHost> {
  override easing: Easing = new Easing();
  param = "";

  start(param: string, value: number, ...timing: Timing): void {
    this.begin(timing);
    const [durationFrames] = timing;
    const model = this.object.visual?.l2dObject;
    const current = model?.getParameter(param) ?? 0;
    this.param = param;
    if (current === value || this.isInstant(durationFrames)) {
      model?.setParameter(param, value);
      this.finish();
    } else {
      this.easing.startValue(current, value - current, durationFrames);
    }
  }

  override update(): void {
    super.update();
    if (!this.easing.isRunning) return;
    this.easing.updateValue();
    this.object.visual?.l2dObject.setParameter(this.param, this.easing.value);
    if (!this.easing.isRunning) this.finish();
  }
}
