import { Component } from "../../components/Component";
import { GlobalEventManager, SceneManager } from "../../services";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { findAnimation } from "./animationSteps";

type ControlCallback = ((control: Object_UIElement) => void) | null;

/** Plays the entrance and exit animations of a control and all of its descendants. */
export abstract class Component_TreeAnimation extends Component<Object_UIElement> {
  /** Number of animations that must still end before `disappearCallback` is called. */
  disappearCounter = 0;
  disappearCallback: ControlCallback = null;
  private isHoldingInput = false;
  /** Number of `playAnimations` calls so far. Animations of earlier calls must not change `disappearCounter`. */
  private runs = 0;

  override dispose(): void {
    super.dispose();
    this.unblockInput();
  }

  /**
   * Lays out a new tree of controls. Updates the tree twice, because the sizes of parents depend on those of their
   * children.
   */
  prepare(): void {
    const { scene } = SceneManager;
    if (scene) scene.preparing = true;
    this.object.update();
    this.object.update();
    if (scene) scene.preparing = false;
  }

  /** Plays the "onInitialize" animations of the control and its descendants. Blocks input until they end. */
  appear(callback: ControlCallback = null): void {
    this.playWithInputBlocked("onInitialize", callback);
  }

  /** Plays the "onTerminate" animations of the control and its descendants. Blocks input until they end. */
  disappear(callback: ControlCallback = null): void {
    this.playWithInputBlocked("onTerminate", callback);
  }

  /**
   * Plays the animation for an event, on the control and all of its descendants. Calls the callback when the last
   * animation has ended, or immediately if there is none. The callback of an unfinished earlier call is never called.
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
    // Also count the control's own animation. It starts last, so the counter cannot reach 0 before all have started.
    this.disappearCounter = parts.length + 1;
    this.disappearCallback = callback;
    const run = ++this.runs;
    const endPart = (): void => {
      if (run !== this.runs) return;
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
