import { Component } from "../../components/Component";
import { formulaValue } from "../../runtime/formulaValue";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { startStep, type UIAnimationRecord } from "./animationSteps";

/** Plays the flow of one animation record from its first step to its end, then calls back. */
export class Component_AnimationExecutor extends Component<Object_UIElement> {
  static override objectCodecBlackList = ["animation", "callback"];

  animation: UIAnimationRecord | null = null;
  callback: ((control: Object_UIElement) => void) | null = null;
  pointer = 0;
  waitCounter = 0;

  get initialized(): boolean {
    return this.isSetup;
  }

  /**
   * Begins with the next update. A flow that is playing is given up, its callback with it. Steps that have run
   * already are passed over, so a screen that comes back does not show its entrance again.
   */
  execute(animation: UIAnimationRecord, callback: ((control: Object_UIElement) => void) | null = null): void {
    this.animation = animation;
    this.callback = callback;
    this.pointer = 0;
    this.waitCounter = 0;
    this.object.needsUpdate = true;
  }

  /** Plays a flow from its start even if it has played before. */
  replay(animation: UIAnimationRecord): void {
    for (const step of animation.flow ?? []) step.executed = false;
    this.execute(animation);
  }

  stop(): void {
    this.animation = null;
    this.callback = null;
  }

  override update(): void {
    if (!this.animation) return;
    this.object.needsUpdate = true;
    this.updateAnimation();
  }

  updateAnimation(): void {
    if (this.waitCounter > 0) {
      this.waitCounter--;
      return;
    }
    if (this.pointer < (this.animation?.flow?.length ?? 0)) this.processAnimation();
    else this.finish();
  }

  /** Starts steps up to the next that waits. */
  processAnimation(): void {
    for (const step of this.animation?.flow?.slice(this.pointer) ?? []) {
      this.pointer++;
      if (step.executed) continue;
      const duration = Number(formulaValue(this.object, step.duration ?? 0));
      startStep(step, duration, this.object);
      step.executed = true;
      if (!step.wait) continue;
      this.waitCounter = step.type ? duration : Number(step.wait);
      break;
    }
  }

  private finish(): void {
    const { callback } = this;
    this.pointer = 0;
    this.stop();
    callback?.(this.object);
  }
}
