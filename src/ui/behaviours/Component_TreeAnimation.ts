import { Component } from "../../components/Component";
import { GlobalEventManager, SceneManager } from "../../services";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { findAnimation } from "./animationSteps";

type ControlCallback = ((control: Object_UIElement) => void) | null;

/** Lets a control come in and leave, with everything below it. */
export abstract class Component_TreeAnimation extends Component<Object_UIElement> {
  /** Parts of the running appear or disappear animation that have not ended. */
  disappearCounter = 0;
  disappearCallback: ControlCallback = null;
  private isHoldingInput = false;

  override dispose(): void {
    super.dispose();
    this.unblockInput();
  }

  /** Lays a new tree of controls out; the second pass settles what depends on the sizes of children. */
  prepare(): void {
    const { scene } = SceneManager;
    if (scene) scene.preparing = true;
    this.object.update();
    this.object.update();
    if (scene) scene.preparing = false;
  }

  /** Plays the "onInitialize" animations of the tree. Input rests until they have ended. */
  appear(callback: ControlCallback = null): void {
    this.playWithInputBlocked("onInitialize", callback);
  }

  /** Plays the "onTerminate" animations of the tree. Input rests until they have ended. */
  disappear(callback: ControlCallback = null): void {
    this.playWithInputBlocked("onTerminate", callback);
  }

  /**
   * Plays the animation that answers to an event, here and in all sub-objects, and calls back when the last has
   * ended: at once when there is none. A run that is still going on is given up, its callback with it.
   */
  executeAnimation(event: string, callback: ControlCallback = null): void {
    this.unblockInput();
    this.playAnimations(event, callback);
  }

  private playWithInputBlocked(event: string, callback: ControlCallback): void {
    this.unblockInput();
    this.isHoldingInput = true;
    GlobalEventManager.emit("uiAnimationStart");
    this.playAnimations(event, (control) => {
      this.unblockInput();
      callback?.(control);
    });
  }

  private playAnimations(event: string, callback: ControlCallback): void {
    const { object } = this;
    const parts = object.subObjects as (Object_UIElement | null)[];
    // The control's own part is the last one, so no child can end the run before all have begun.
    this.disappearCounter = parts.length + 1;
    this.disappearCallback = callback;
    const endPart = (): void => {
      this.disappearCounter--;
      if (this.disappearCounter === 0) this.disappearCallback?.(object);
    };
    for (const part of [...parts]) {
      if (part?.ui) part.ui.executeAnimation(event, endPart);
      else endPart();
    }
    const animation = findAnimation(object.animations, event);
    if (animation && object.animationExecutor) object.animationExecutor.execute(animation, endPart);
    else endPart();
  }

  private unblockInput(): void {
    if (!this.isHoldingInput) return;
    this.isHoldingInput = false;
    GlobalEventManager.emit("uiAnimationFinish");
  }
}
