import { $PARAMS, Graphics } from "../../services";
import { hosts } from "./hosts";
import { isMobileDevice } from "./Platform";

/** States of a key or a pointer button. `RELEASED` lasts until the next update. */
export const UP = 0;
export const DOWN = 1;
export const RELEASED = 2;

const LEFT = 1;
const MIDDLE = 2;
const RIGHT = 3;

/** Where the pointer is while no finger touches the screen: over nothing. */
const NOWHERE = -10000;
/** Two fingers that move further than this, in pixels of the window, scroll and do not tap. */
const TAP_TOLERANCE = 10;
const WHEEL_PER_PIXEL = 20;
/** A pointer that moves further while it is pressed, in pixels of the game, slides and does not tap. */
const SLIDE_DISTANCE = 30;

/**
 * The pointer in game coordinates, its buttons and the wheel. One finger is the left button; two fingers are the
 * right button when they tap and the wheel when they move.
 */
export class Mouse {
  readonly LEFT = LEFT;
  readonly MIDDLE = MIDDLE;
  readonly RIGHT = RIGHT;
  readonly BUTTON_LEFT = LEFT;
  readonly BUTTON_MIDDLE = MIDDLE;
  readonly BUTTON_RIGHT = RIGHT;

  /** By the numbers above. */
  buttons: Uint8Array = new Uint8Array(4);
  x = 0;
  y = 0;
  /** 1 for a step away from the player or two fingers that move up, -1 for the opposite, 0 for none. */
  wheel = 0;
  /** How far that scrolls, above 0 towards the top of the content. Content follows fingers, but not the wheel. */
  wheelSpeed = 0;
  // What happened since the last update.
  moved = false;
  buttonDown = false;
  buttonUp = false;
  wheelChanged = false;
  initialized = false;

  /** Buttons that went down since the last update, and those of them that are up already. */
  private freshButtons = new Uint8Array(4);
  private lateButtons = new Uint8Array(4);

  private pressX = 0;
  private pressY = 0;

  private fingers = 0;
  private fingerY = 0;
  private scrolledPixels = 0;
  /** The fingers on the screen act no more: the input was cleared, or one of two has gone. */
  private isTouchSpent = false;
  private isTouchOver = false;

  initialize(): void {
    const { canvas } = Graphics;
    // The rest of a touch or a press may lie outside the picture.
    listen(canvas, "touchstart", (event) => this.onTouchStart(event));
    listen(window, "touchmove", (event) => this.onTouchMove(event));
    listen(window, "touchend", (event) => this.onTouchEnd(event));
    listen(window, "touchcancel", (event) => this.onTouchCancel(event));
    if (isMobileDevice()) {
      this.leave();
    } else {
      if (!pollsCursor()) listen(canvas, "mousemove", (event) => this.moveTo(event));
      listen(canvas, "mousedown", (event) => this.onMouseDown(event));
      listen(window, "mouseup", (event) => this.release(event.button + 1));
      listen(canvas, "wheel", (event) => this.updateMouseWheel(event));
      listen(window, "contextmenu", () => {});
    }
    this.initialized = true;
  }

  /** Ends the frame: what was released is up, and a finger that has gone is over nothing. */
  update(): void {
    this.wheel = 0;
    this.wheelSpeed = 0;
    this.wheelChanged = false;
    this.buttonDown = false;
    this.buttonUp = false;
    this.moved = false;
    for (let button = LEFT; button <= RIGHT; button++) {
      if (this.buttons[button] === RELEASED) this.buttons[button] = UP;
      this.freshButtons[button] = 0;
      if (this.lateButtons[button]) this.release(button);
    }
    if (this.isTouchOver && !this.buttonUp) this.leave();
    if (pollsCursor()) this.pollCursor();
  }

  /** Buttons and fingers that are down have no effect until they are up. */
  clear(): void {
    this.buttons.fill(UP);
    this.lateButtons.fill(0);
    this.isTouchSpent = this.fingers > 0;
  }

  press(button: number): boolean {
    return this.buttons[button] === DOWN;
  }

  /** Whether the pointer has left the place where it was pressed, as it does to take a tap back. */
  get hasSlid(): boolean {
    return Math.hypot(this.x - this.pressX, this.y - this.pressY) > SLIDE_DISTANCE;
  }

  /** Tells the number of a button from the code of a key. */
  isButton(code: number): boolean {
    return code === LEFT || code === MIDDLE || code === RIGHT;
  }

  updateMouseWheel(event: Pick<WheelEvent, "deltaY">): void {
    this.scroll(event.deltaY <= 0 ? 1 : -1, -event.deltaY);
  }

  private scroll(direction: number, amount: number): void {
    this.wheel = direction;
    this.wheelSpeed += amount;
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

  private leave(): void {
    this.isTouchOver = false;
    this.x = NOWHERE;
    this.y = NOWHERE;
    this.moved = true;
  }

  private hold(button: number): void {
    if (this.buttons[button] !== DOWN) {
      this.freshButtons[button] = 1;
      this.pressX = this.x;
      this.pressY = this.y;
    }
    this.buttons[button] = DOWN;
    this.buttonDown = true;
  }

  /** A tap that is shorter than a frame is first seen as down, then as released. */
  private release(button: number): void {
    this.lateButtons[button] = this.freshButtons[button];
    if (this.buttons[button] !== DOWN || this.freshButtons[button]) return;
    this.buttons[button] = RELEASED;
    this.buttonUp = true;
  }

  private onMouseDown(event: MouseEvent): void {
    this.moveTo(event);
    if (this.isButton(event.button + 1)) this.hold(event.button + 1);
  }

  private onTouchStart({ touches }: TouchEvent): void {
    this.fingers = touches.length;
    this.fingerY = touches[0].clientY;
    if (this.fingers === 1) {
      this.isTouchSpent = false;
      this.isTouchOver = false;
      this.scrolledPixels = 0;
      this.moveTo(touches[0]);
      this.hold(LEFT);
    } else if (this.fingers === 2 && !this.isTouchSpent) {
      this.buttons[LEFT] = UP;
      this.hold(RIGHT);
    }
  }

  private onTouchMove({ touches }: TouchEvent): void {
    if (this.isTouchSpent || this.fingers === 0) return;
    this.moveTo(touches[0]);
    if (this.fingers === 1) {
      this.hold(LEFT);
      return;
    }
    this.buttonDown = false;
    const distance = touches[0].clientY - this.fingerY;
    this.fingerY = touches[0].clientY;
    if (distance !== 0) this.scroll(distance < 0 ? 1 : -1, distance * WHEEL_PER_PIXEL);
    this.scrolledPixels += Math.abs(distance);
    if (this.scrolledPixels > TAP_TOLERANCE) this.buttons[RIGHT] = UP;
  }

  private onTouchEnd({ touches, changedTouches }: TouchEvent): void {
    this.fingers = touches.length;
    if (this.fingers > 0) {
      this.isTouchSpent = true;
      return;
    }
    if (!this.isTouchSpent) this.moveTo(changedTouches[0]);
    for (let button = LEFT; button <= RIGHT; button++) this.release(button);
    this.isTouchOver = true;
  }

  /** The system has taken the touch away: nothing was tapped. */
  private onTouchCancel({ touches }: TouchEvent): void {
    this.fingers = touches.length;
    this.clear();
    this.isTouchOver = this.fingers === 0;
  }
}

function pollsCursor(): boolean {
  return hosts.desktopShell?.cursorPosition !== undefined && $PARAMS.platform.isSteamOS;
}

/** Keeps the browser from scrolling, zooming or opening menus of its own. */
function listen<Name extends keyof WindowEventMap>(
  target: Window | HTMLElement,
  name: Name,
  handler: (event: WindowEventMap[Name]) => void,
): void {
  const onEvent = (event: Event): void => {
    if (event.cancelable) event.preventDefault();
    handler(event as WindowEventMap[Name]);
  };
  target.addEventListener(name, onEvent, { passive: false });
}
