import { Component } from "../../components/Component";
import { GlobalEventManager, Input } from "../../services";
import { GlobalListeners } from "./GlobalListeners";
import { isButtonHeld } from "./pointer";

/**
 * Turns the input of a frame into global events, which reach the topmost drawn listener first: each of "mouseMoved",
 * "mouseDown", "mouseUp", "keyDown", "keyUp" and "mouseWheel" at most once, in this order. While controls come in
 * or leave, there are none.
 */
export class Component_InputHandler extends Component {
  static override objectCodecBlackList = ["listeners"];

  /** How many control trees are appearing or disappearing now. */
  runningAnimations = 0;
  private wasHeld = false;
  private listeners = new GlobalListeners();

  get blockInput(): boolean {
    return this.runningAnimations > 0;
  }

  override setupEventHandlers(): void {
    // On its own behalf: a scene that is hidden meanwhile must not miss the end of what it saw begin.
    this.listeners.listen(this, {
      uiAnimationStart: () => {
        this.runningAnimations++;
      },
      uiAnimationFinish: () => {
        this.runningAnimations = Math.max(0, this.runningAnimations - 1);
      },
    });
  }

  override dispose(): void {
    super.dispose();
    this.listeners.stop();
  }

  override update(): void {
    const { Mouse } = Input;
    const isHeld = isButtonHeld(Mouse.LEFT);
    const isContinued = isHeld && this.wasHeld;
    this.wasHeld = isHeld;
    if (this.blockInput) return;
    if (Mouse.moved) GlobalEventManager.emit("mouseMoved");
    // A finger that moves counts as pressing again; `isContinued` tells it from a new touch.
    if (Mouse.buttonDown) GlobalEventManager.emit("mouseDown", null, { isContinued });
    if (Mouse.buttonUp) GlobalEventManager.emit("mouseUp");
    if (Input.keyDown) GlobalEventManager.emit("keyDown");
    if (Input.keyUp) GlobalEventManager.emit("keyUp");
    if (Mouse.wheelChanged) GlobalEventManager.emit("mouseWheel");
  }
}
