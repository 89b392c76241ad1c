import { $PARAMS, Graphics } from "../../services";
import { Fingers } from "./Fingers";
import { hosts } from "./hosts";
import { isMobileDevice } from "./Platform";

/** States of a key or a pointer button. `RELEASED` lasts until the next update. */
export const UP = 0;
export const DOWN = 1;
export const RELEASED = 2;

const LEFT = 1;
const MIDDLE = 2;
const RIGHT = 3;

/** Value of `x` and `y` while the pointer is off the screen, so that it is over no object. */
const OFF_SCREEN = -10000;

/** Pointer position in game coordinates, pointer buttons and wheel. A mouse or fingers control them. */
export class Mouse {
  readonly LEFT = LEFT;
  readonly MIDDLE = MIDDLE;
  readonly RIGHT = RIGHT;
  readonly BUTTON_LEFT = LEFT;
  readonly BUTTON_MIDDLE = MIDDLE;
  readonly BUTTON_RIGHT = RIGHT;

  /** States of the buttons, by `LEFT`, `MIDDLE` and `RIGHT`. */
  buttons: Uint8Array = new Uint8Array(4);
  x = 0;
  y = 0;
  /**
   * 1 if the wheel turns away from the player or two fingers move up, -1 for the opposite direction, 0 without a
   * change.
   */
  wheel = 0;
  /**
   * Scroll distance since the last update, positive towards the top of the content. If two fingers scroll, `wheel` and
   * `wheelSpeed` have opposite signs.
   */
  wheelSpeed = 0;
  /** Whether two fingers caused the last change of `wheel`. */
  isWheelByFingers = false;
  // Whether the pointer moved, a button went down or up, or the wheel turned since the last update.
  moved = false;
  buttonDown = false;
  buttonUp = false;
  wheelChanged = false;
  initialized = false;

  /** Buttons that went down since the last update. */
  private newlyPressedButtons = new Uint8Array(4);
  /** Buttons that went down and up within one frame. The next update releases them. */
  private pendingReleases = new Uint8Array(4);
  /**
   * Pointer position of the latest press since the last update, or null. The pointer may have moved after the press.
   */
  pressedAt: { x: number; y: number } | null = null;
  /** Whether the last press came from a finger, which is less precise than a mouse. */
  isFinger = false;
  private readonly fingers = new Fingers(this);
  /** Whether `update` will move the pointer off the screen. */
  private isLeaving = false;

  /** Starts to listen for events of the mouse and of touches. */
  initialize(): void {
    const { canvas } = Graphics;
    const { fingers } = this;
    // Listeners on the canvas are sufficient for touches: all events of a touch go to the element where it began.
    addInputListener(canvas, "touchstart", (event) => fingers.onStart(event));
    addInputListener(canvas, "touchmove", (event) => fingers.onMove(event));
    addInputListener(canvas, "touchend", (event) => fingers.onEnd(event));
    addInputListener(canvas, "touchcancel", () => fingers.onCancel());
    // Listen for a mouse on mobile devices as well: a tablet may have one.
    if (!usesShellCursor()) addInputListener(canvas, "mousemove", (event) => this.moveTo(event));
    addInputListener(canvas, "mouseleave", () => this.onMouseLeave());
    addInputListener(canvas, "mousedown", (event) => this.onMouseDown(event));
    // The button may be released outside the canvas.
    addInputListener(window, "mouseup", (event) => this.onMouseUp(event));
    addInputListener(canvas, "wheel", (event) => this.updateMouseWheel(event));
    addInputListener(canvas, "contextmenu", () => {});
    if (isMobileDevice()) this.moveOffScreen();
    this.initialized = true;
  }

  /** Ends the states that last one frame. After a touch has ended, moves the pointer off the screen. */
  update(): void {
    this.wheel = 0;
    this.wheelSpeed = 0;
    this.wheelChanged = false;
    this.buttonDown = false;
    this.buttonUp = false;
    this.moved = false;
    this.pressedAt = null;
    for (let button = LEFT; button <= RIGHT; button++) {
      if (this.buttons[button] === RELEASED) this.buttons[button] = UP;
      this.newlyPressedButtons[button] = 0;
      if (this.pendingReleases[button]) this.releaseButton(button);
    }
    if (this.isLeaving && !this.buttonUp) this.moveOffScreen();
    if (usesShellCursor()) this.pollCursor();
  }

  /** Releases all buttons. Fingers that are still down have no effect until they are lifted. */
  clear(): void {
    this.buttons.fill(UP);
    this.pendingReleases.fill(0);
    this.isLeaving ||= this.fingers.areDown;
    this.fingers.ignoreUntilLifted();
  }

  /** Whether a button is held down. */
  press(button: number): boolean {
    return this.buttons[button] === DOWN;
  }

  /**
   * Whether a button went down since the last update. Also true if a new finger has replaced the one that held the
   * button.
   */
  isNewlyPressed(button: number): boolean {
    return this.newlyPressedButtons[button] === 1;
  }

  /** Whether a code belongs to a pointer button and not to a key. */
  isButton(code: number): boolean {
    return code === LEFT || code === MIDDLE || code === RIGHT;
  }

  updateMouseWheel(event: Pick<WheelEvent, "deltaY">): void {
    this.scroll(event.deltaY <= 0 ? 1 : -1, -event.deltaY, false);
  }

  scroll(direction: number, amount: number, isByFingers: boolean): void {
    this.wheel = direction;
    this.wheelSpeed += amount;
    this.isWheelByFingers = isByFingers;
    this.wheelChanged = true;
  }

  private moveTo({ clientX, clientY }: { clientX: number; clientY: number }): void {
    this.x = Math.round(Math.max(0, clientX - Graphics.x) * Graphics.scaleFactorX);
    this.y = Math.round(Math.max(0, clientY - Graphics.y) * Graphics.scaleFactorY);
    this.moved = true;
  }

  private pollCursor(): void {
    const last = { x: this.x, y: this.y };
    const { x, y } = hosts.desktopShell!.cursorPosition!();
    this.moveTo({ clientX: x - screenX, clientY: y - screenY });
    this.x = Math.min(this.x, Graphics.width);
    this.y = Math.min(this.y, Graphics.height);
    this.moved = this.x !== last.x || this.y !== last.y;
  }

  private moveOffScreen(): void {
    this.isLeaving = false;
    this.x = OFF_SCREEN;
    this.y = OFF_SCREEN;
    this.moved = true;
  }

  private pressButton(button: number, isFinger: boolean): void {
    if (this.buttons[button] !== DOWN) {
      this.newlyPressedButtons[button] = 1;
      this.pressedAt = { x: this.x, y: this.y };
    }
    this.pendingReleases[button] = 0;
    this.buttons[button] = DOWN;
    this.buttonDown = true;
    this.isFinger = isFinger;
  }

  /** Releases a button. A button that went down in the same frame is released in the next frame. */
  private releaseButton(button: number): void {
    const isNew = this.newlyPressedButtons[button] === 1;
    this.pendingReleases[button] = isNew ? 1 : 0;
    if (isNew || !this.press(button)) return;
    this.buttons[button] = RELEASED;
    this.buttonUp = true;
  }

  private onMouseDown(event: MouseEvent): void {
    this.moveTo(event);
    if (this.isButton(event.button + 1)) this.pressButton(event.button + 1, false);
  }

  /** Moves the pointer off the screen, unless a button is held: a drag continues outside the canvas. */
  private onMouseLeave(): void {
    if (!this.buttons.includes(DOWN)) this.isLeaving = true;
  }

  /** Releases the button. Ignores the left one after a touch: for touches, browsers also send mouse events. */
  private onMouseUp({ button, target }: MouseEvent): void {
    if (this.isFinger && button + 1 === LEFT) return;
    this.releaseButton(button + 1);
    this.isLeaving = target !== Graphics.canvas;
  }

  // `Fingers` calls the following methods.

  /** Holds the left button at the position of a finger. Also called when the finger moves. */
  pressAt(touch: Touch): void {
    this.isLeaving = false;
    this.moveTo(touch);
    this.pressButton(LEFT, true);
  }

  endTouch(touch: Touch): void {
    this.moveTo(touch);
    this.releaseButton(LEFT);
    this.isLeaving = true;
  }

  /** Releases the left button without a tap, because another finger went down. */
  cancelTouch(): void {
    this.buttons[LEFT] = UP;
    this.newlyPressedButtons[LEFT] = 0;
    this.pendingReleases[LEFT] = 0;
    this.buttonDown = false;
  }

  /**
   * Clicks the right button if two fingers have tapped. This is only known when both are lifted, because they may
   * scroll instead.
   */
  endTwoFingerTouch(haveTapped: boolean): void {
    if (haveTapped) {
      this.pressButton(RIGHT, true);
      this.releaseButton(RIGHT);
    }
    this.isLeaving = true;
  }
}

function usesShellCursor(): boolean {
  return hosts.desktopShell?.cursorPosition !== undefined && $PARAMS.platform.isSteamOS;
}

/**
 * Adds a listener and keeps the browser from scrolling, zooming or opening menus on the canvas. Other elements of the
 * host page, such as text fields, work as usual.
 */
function addInputListener<Name extends keyof WindowEventMap>(
  target: Window | HTMLElement,
  name: Name,
  handler: (event: WindowEventMap[Name]) => void,
): void {
  const onEvent = (event: Event): void => {
    if (event.cancelable && event.target === Graphics.canvas) event.preventDefault();
    handler(event as WindowEventMap[Name]);
  };
  target.addEventListener(name, onEvent, { passive: false });
}
