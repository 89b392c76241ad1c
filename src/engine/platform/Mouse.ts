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

/** Where the pointer is while no finger touches the screen: over nothing. */
const OFF_SCREEN = -10000;

/** The pointer in game coordinates, its buttons and the wheel, whether a mouse or fingers move them. */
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
  /** Whether two fingers have turned it last. */
  isWheelByFingers = false;
  // What happened since the last update.
  moved = false;
  buttonDown = false;
  buttonUp = false;
  wheelChanged = false;
  initialized = false;

  /** Buttons that went down since the last update, and those of them that are up already. */
  private newlyPressedButtons = new Uint8Array(4);
  private pendingReleases = new Uint8Array(4);
  /** Where a button went down since the last update; the pointer may be further on already. */
  pressedAt: { x: number; y: number } | null = null;
  /** Whether a finger pressed last, which hits less exactly than a mouse. */
  isFinger = false;
  private readonly fingers = new Fingers(this);
  /** From the next frame on the pointer is over nothing. */
  private isLeaving = false;

  initialize(): void {
    const { canvas } = Graphics;
    const { fingers } = this;
    // A touch is told to what it began on, wherever it goes.
    addInputListener(canvas, "touchstart", (event) => fingers.onStart(event));
    addInputListener(canvas, "touchmove", (event) => fingers.onMove(event));
    addInputListener(canvas, "touchend", (event) => fingers.onEnd(event));
    addInputListener(canvas, "touchcancel", () => fingers.onCancel());
    // A tablet may have a mouse as well.
    if (!usesShellCursor()) addInputListener(canvas, "mousemove", (event) => this.moveTo(event));
    addInputListener(canvas, "mouseleave", () => this.onMouseLeave());
    addInputListener(canvas, "mousedown", (event) => this.onMouseDown(event));
    // A button may go up beside the picture.
    addInputListener(window, "mouseup", (event) => this.onMouseUp(event));
    addInputListener(canvas, "wheel", (event) => this.updateMouseWheel(event));
    addInputListener(canvas, "contextmenu", () => {});
    if (isMobileDevice()) this.moveOffScreen();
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
    this.pressedAt = null;
    for (let button = LEFT; button <= RIGHT; button++) {
      if (this.buttons[button] === RELEASED) this.buttons[button] = UP;
      this.newlyPressedButtons[button] = 0;
      if (this.pendingReleases[button]) this.releaseButton(button);
    }
    this.fingers.update();
    if (this.isLeaving && !this.buttonUp) this.moveOffScreen();
    if (usesShellCursor()) this.pollCursor();
  }

  /** Buttons and fingers that are down have no effect until they are up. */
  clear(): void {
    this.buttons.fill(UP);
    this.pendingReleases.fill(0);
    this.isLeaving ||= this.fingers.areDown;
    this.fingers.ignoreUntilLifted();
  }

  press(button: number): boolean {
    return this.buttons[button] === DOWN;
  }

  /** Whether a button went down since the last update; another finger may have held it until then. */
  isNewlyPressed(button: number): boolean {
    return this.newlyPressedButtons[button] === 1;
  }

  /** Tells the number of a button from the code of a key. */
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

  /** A tap that is shorter than a frame is first seen as down, then as released. */
  private releaseButton(button: number): void {
    const isFresh = this.newlyPressedButtons[button] === 1;
    this.pendingReleases[button] = isFresh ? 1 : 0;
    if (isFresh || !this.press(button)) return;
    this.buttons[button] = RELEASED;
    this.buttonUp = true;
  }

  private onMouseDown(event: MouseEvent): void {
    this.moveTo(event);
    if (this.isButton(event.button + 1)) this.pressButton(event.button + 1, false);
  }

  /** What is pulled stays in the hand beside the picture too. */
  private onMouseLeave(): void {
    if (!this.buttons.includes(DOWN)) this.isLeaving = true;
  }

  /** A browser repeats as a mouse what a finger does beside the picture; that ends nothing. */
  private onMouseUp({ button, target }: MouseEvent): void {
    if (this.isFinger) return;
    this.releaseButton(button + 1);
    this.isLeaving = target !== Graphics.canvas;
  }

  // Fingers

  /** A finger is set down, or moves. */
  pressAt(place: Touch): void {
    this.isLeaving = false;
    this.moveTo(place);
    this.pressButton(LEFT, true);
  }

  endTouch(place: Touch): void {
    this.moveTo(place);
    this.releaseButton(LEFT);
    this.isLeaving = true;
  }

  /** Another finger has come: what the first began is taken back. */
  cancelTouch(): void {
    this.buttons[LEFT] = UP;
    this.newlyPressedButtons[LEFT] = 0;
    this.pendingReleases[LEFT] = 0;
    this.buttonDown = false;
  }

  /** Two fingers press the right button only when they go, as they may have been about to scroll. */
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
 * Keeps the browser from scrolling, zooming or opening menus of its own on the picture. Whatever else the page shows, a
 * notice or a text field, has to hear its taps.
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
