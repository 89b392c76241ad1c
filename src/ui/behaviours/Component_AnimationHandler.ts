import { formulaValue } from "../../runtime/formulaValue";
import { resolvePropertyPath } from "../../runtime/propertyPath";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { type AnimationStep, startStep, type UIAnimationRecord } from "./animationSteps";
import { Component_BindingHandler } from "./Component_BindingHandler";
import { Component_Handler } from "./Component_Handler";

/** Runs the animations of a control while their events fire and their conditions are true. */
export class Component_AnimationHandler extends Component_Handler {
  private isUpdating = false;

  override update(): void {
    this.object.needsUpdate = true;
    // An "appear" step may update the control immediately. That update must not start the same step again.
    if (this.isUpdating) return;
    this.isUpdating = true;
    try {
      this.updateAnimations();
    } finally {
      this.isUpdating = false;
    }
  }

  /** Continues animations whose events fire and whose conditions are true. Resets others, unless `clear` is false. */
  updateAnimations(): void {
    for (const record of this.object.animations ?? []) {
      if (this.checkObject(record)) this.playFrame(record);
      else if (!record.cleared && record.clear !== false) this.clear(record);
    }
  }

  /** Starts the next steps in the same frame, up to the first step with `wait`, which pauses the animation. */
  processAnimations(record: UIAnimationRecord): void {
    let pointer = record.pointer ?? 0;
    for (const step of record.flow?.slice(pointer) ?? []) {
      pointer++;
      if (!step.wait && step.executed) continue;
      record.cleared = false;
      const targets = step.target ? formulaValue(this.object, step.target) : this.object;
      this.processTargets(step, [targets].flat() as Object_UIElement[]);
      if (!step.wait) continue;
      record.waitCounter = Number(step.type ? step.duration : step.wait) || 0;
      break;
    }
    record.pointer = pointer;
  }

  /** Starts a step on its targets and makes the targets visible. */
  processTargets(step: AnimationStep, targets: Object_UIElement[]): void {
    for (const target of targets) {
      if (!step.type || !target) continue;
      target.visible = true;
      startStep(step, Number(step.duration) || 0, target);
      step.startCount = (step.startCount ?? 0) + 1;
    }
    step.executed = step.repeat === false;
  }

  /** Resets an animation to its first step. Movements that have already started continue to their end. */
  clear(record: UIAnimationRecord): void {
    record.cleared = true;
    record.pointer = 0;
    record.waitCounter = 0;
    for (const step of record.flow ?? []) if (step.startCount) this.resetStep(step);
    this.object.needsFullUpdate = true;
  }

  private playFrame(record: UIAnimationRecord): void {
    if (record.waitCounter) {
      record.waitCounter--;
      return;
    }
    if ((record.pointer ?? 0) >= (record.flow?.length ?? 0)) record.pointer = 0;
    this.processAnimations(record);
  }

  private resetStep(step: AnimationStep): void {
    this.object.visible = true;
    step.executed = false;
    step.startCount = 0;
    if (!step.field || step.reset === undefined) return;
    const value = Component_BindingHandler.fieldValue(this.object, step.reset);
    resolvePropertyPath(step.field)?.set(this.object, value);
  }
}
