import { Component } from "../../components/Component";
import { forgetTap, Press } from "../../components/Press";
import { GlobalEventManager, Graphics, Input } from "../../services";
import { GlobalListeners } from "./GlobalListeners";

/**
 * Finds out whom each press is meant for, and turns the rest of a frame's input into global events, which reach the
 * topmost drawn listener first.
 *
 * "press" asks who wants a press that begins; whoever does calls `want` on it. "mouseMoved", "mouseDown", "mouseUp",
 * "keyDown", "keyUp" and "mouseWheel" tell everybody what has happened, each at most once a frame, in this order.
 * While controls come in or leave there are none; while the picture stands still, only the pointer is followed.
 */
export class Component_InputHandler extends Component {
  static override objectCodecBlackList = ["listeners", "press"];

  /** How many control trees are appearing or disappearing now. */
  runningAnimations = 0;
  private press: Press | null = null;
  /** Where the pointer was when the scene last heard of it. */
  private pointer = { x: 0, y: 0 };
  protected override listeners = new GlobalListeners();

  get blockInput(): boolean {
    return this.runningAnimations > 0;
  }

  set blockInput(isBlocked: boolean) {
    this.runningAnimations = isBlocked ? Math.max(1, this.runningAnimations) : 0;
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

  override update(): void {
    forgetTap();
    if (!this.blockInput) this.followPointer();
    if (this.blockInput || Graphics.frozen) {
      this.dropPress();
      return;
    }
    const { Mouse } = Input;
    const last = this.press;
    // On a slow device, a button may go up and down again from one frame to the next.
    if (Mouse.buttonUp && Mouse.pressedAt) this.endPress();
    this.updatePress();
    const { press } = this;
    // A finger that moves counts as pressing again; `isContinued` tells it from a new touch.
    if (Mouse.buttonDown) GlobalEventManager.emit("mouseDown", null, { press, isContinued: press === last });
    if (press && !Mouse.press(press.button)) this.endPress();
    if (Mouse.buttonUp) GlobalEventManager.emit("mouseUp", null, { press: this.press ? last : press });
    if (Input.keyDown) GlobalEventManager.emit("keyDown");
    if (Input.keyUp) GlobalEventManager.emit("keyUp");
    if (Mouse.wheelChanged) GlobalEventManager.emit("mouseWheel");
  }

  /**
   * The pointer may have gone while another scene was there. A scene that comes back must not show a button lit that
   * nobody touches, so it hears of that before its picture is taken.
   */
  private followPointer(): void {
    const { moved, x, y } = Input.Mouse;
    if (!moved && x === this.pointer.x && y === this.pointer.y) return;
    this.pointer = { x, y };
    GlobalEventManager.emit("mouseMoved");
  }

  /** One at a time: who holds a button down cannot press another. */
  private updatePress(): void {
    const { Mouse } = Input;
    const held = this.press?.button;
    if (held && (!Mouse.buttons[held] || Mouse.isFresh(held))) this.dropPress();
    // One that is on its way up belongs to the press that has just ended.
    const button = [Mouse.LEFT, Mouse.RIGHT, Mouse.MIDDLE].find((candidate) => Mouse.press(candidate));
    if (!this.press && button) {
      this.press = new Press(button);
      findOwner(this.press);
    }
    this.press?.follow();
  }

  private endPress(): void {
    const { press } = this;
    if (!press) return;
    this.press = null;
    // Who reads fast has tapped before the next message was there.
    if (!press.isWanted) findOwner(press);
    press.end();
  }

  private dropPress(): void {
    this.press?.cancel();
    this.press = null;
  }
}

function findOwner(press: Press): void {
  // What the last tap has opened lies above all others already.
  Graphics.viewport.order();
  GlobalEventManager.emit("press", null, { press });
  press.settle();
}
