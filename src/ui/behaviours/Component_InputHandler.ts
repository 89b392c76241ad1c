import { Component } from "../../components/Component";
import type { Delivery } from "../../components/Component_EventEmitter";
import { clearLastTap, Press } from "../../components/Press";
import { GlobalEventManager, Graphics, Input } from "../../services";
import { GlobalListeners, removeListenersOf } from "./GlobalListeners";

/**
 * Emits global events for the input of each frame. Listeners receive them from the topmost object down.
 *
 * When a press begins, listeners of "press" call `want` to claim it. The other events are emitted at most once per
 * frame, in this order: "mouseMoved", "mouseDown", "mouseUp", "keyDown", "keyUp", "mouseWheel". There are no events
 * while controls play their entrance or exit animations, and only "mouseMoved" while the screen is frozen.
 */
export class Component_InputHandler extends Component {
  static override objectCodecBlackList = ["listeners", "press"];

  /** Number of control trees that play their entrance or exit animations. */
  runningAnimations = 0;
  private press: Press | null = null;
  /** Pointer position at the last "mouseMoved" event. */
  private pointer = { x: 0, y: 0 };
  protected override listeners = new GlobalListeners();

  get blockInput(): boolean {
    return this.runningAnimations > 0;
  }

  set blockInput(isBlocked: boolean) {
    this.runningAnimations = isBlocked ? Math.max(1, this.runningAnimations) : 0;
  }

  override setupEventHandlers(): void {
    // The owner is this component, not the scene, because the listeners of a hidden scene are not called.
    this.listeners.replaceHandlers(this, {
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
    removeListenersOf(this.object, ["uiAnimationStart", "uiAnimationFinish"]);
  }

  override update(): void {
    clearLastTap();
    if (!this.blockInput) this.notifyPointerMove();
    if (this.blockInput || Graphics.frozen) {
      this.cancelPress();
      return;
    }
    const { Mouse } = Input;
    const last = this.press;
    // On a slow device, a button may be released and pressed again between two frames. End the previous press first.
    if (Mouse.buttonUp && Mouse.pressedAt) this.endPress();
    this.startOrFollowPress();
    const { press } = this;
    // A moving finger also sets `buttonDown`. `isContinued` distinguishes it from a new touch.
    if (Mouse.buttonDown) GlobalEventManager.emit("mouseDown", null, { press, isContinued: press === last });
    if (press && !Mouse.press(press.button)) this.endPress();
    if (Mouse.buttonUp) emitRelease(this.press ? last : press);
    if (Input.keyDown) GlobalEventManager.emit("keyDown");
    if (Input.keyUp) GlobalEventManager.emit("keyUp");
    if (Mouse.wheelChanged) GlobalEventManager.emit("mouseWheel");
  }

  /**
   * Emits "mouseMoved" if the pointer has moved, even while another scene was shown. Otherwise, a button could stay
   * highlighted when its scene is shown again.
   */
  private notifyPointerMove(): void {
    const { moved, x, y } = Input.Mouse;
    if (!moved && x === this.pointer.x && y === this.pointer.y) return;
    this.pointer = { x, y };
    GlobalEventManager.emit("mouseMoved");
  }

  /** Starts a press, or updates the current one. Other mouse buttons are ignored during a press. */
  private startOrFollowPress(): void {
    const { Mouse } = Input;
    const held = this.press?.button;
    if (held && (!Mouse.buttons[held] || Mouse.isNewlyPressed(held))) this.cancelPress();
    // `Mouse.press` ignores a button that is being released, since it belongs to the previous press.
    const button = [Mouse.LEFT, Mouse.RIGHT, Mouse.MIDDLE].find((candidate) => Mouse.press(candidate));
    if (!this.press && button) {
      this.press = new Press(button);
      findPressOwner(this.press);
    }
    this.press?.follow();
  }

  private endPress(): void {
    const { press } = this;
    if (!press) return;
    this.press = null;
    // A message that accepts taps may have appeared since the press began, so offer the press again.
    if (!press.isWanted) findPressOwner(press);
    press.end();
  }

  private cancelPress(): void {
    this.press?.cancel();
    this.press = null;
  }
}

function findPressOwner(press: Press): void {
  // Sort the objects now, because the previous tap may have opened controls on top.
  Graphics.viewport.sortObjects();
  GlobalEventManager.emit("press", null, { press });
  press.selectTarget();
}

/** Emits "mouseUp". If an object was tapped, the objects beneath it do not receive the event. */
function emitRelease(press: Press | null): void {
  const blocker = new GlobalListeners();
  const blockEvent = (event: Delivery): void => {
    event.breakChain = true;
  };
  if (press?.tapped) blocker.replaceHandlers(press.tapped, { mouseUp: blockEvent });
  try {
    GlobalEventManager.emit("mouseUp", null, { press });
  } finally {
    blocker.stop();
  }
}
