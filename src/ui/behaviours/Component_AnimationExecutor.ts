import { Component } from "../../components/Component";
import { formulaValue } from "../../runtime/formulaValue";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { startStep, type UIAnimationRecord } from "./animationSteps";

/** Plays one animation from its first step to its last, then calls a callback. */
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
   * Starts an animation in the next update. Cancels a running animation without calling its callback. Skips steps that
   * have already run, so that a screen that is shown again does not repeat its entrance animation.
   */
  execute(animation: UIAnimationRecord, callback: ((control: Object_UIElement) => void) | null = null): void {
    this.animation = animation;
    this.callback = callback;
    this.pointer = 0;
    this.waitCounter = 0;
    this.object.needsUpdate = true;
  }

  /**
   * Plays all steps of an animation, including those that have already run. A host page that calls the scene action
   * `executeAnimation` again wants to see the animation again.
   */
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

  /** Starts the next steps in the same frame, up to the first step with `wait`, which pauses the animation. */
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
