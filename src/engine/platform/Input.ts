import { Graphics } from "../../services";
import { pollGamepad } from "./gamepads";
import { keyCodes } from "./keyCodes";
import { DOWN, Mouse, RELEASED, UP } from "./Mouse";
import { isMobileDevice } from "./Platform";
import { TouchZones } from "./TouchZones";

const KEY_COUNT = 256;
const REPEAT_DELAY_FRAMES = 20;
const REPEAT_INTERVAL_FRAMES = 4;

type KeyCodes = typeof keyCodes;

export interface Input extends KeyCodes {}

/**
 * State of the keyboard, the mouse and touches, for polling. Browser events change the state immediately. `update` ends
 * states that last one frame, and counts how long keys are held. Key codes above 255 are ignored.
 */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the constructor copies the codes onto the instance
export class Input {
  // Virtual buttons. Each value is the code of the key that presses the button.
  LEFT = 37;
  UP = 38;
  RIGHT = 39;
  DOWN = 40;
  A = 16;
  B = 88;
  /** Confirm button. On mobile devices, `C` has the same code as `A`. */
  C = 13;
  X = 65;
  Y = 83;
  Z = 68;
  L = 81;
  R = 87;
  START = 13;
  SELECT = 68;

  keys = new Uint8Array(KEY_COUNT);
  /** Number of updates for which each key has been held. */
  pressTimes = new Uint32Array(KEY_COUNT);
  triggeredKeys = new Uint8Array(KEY_COUNT);
  repeatedKeys = new Uint8Array(KEY_COUNT);
  /** Whether any key went down (`keyDown`) or up (`keyUp`) since the last update. */
  keyDown = false;
  keyUp = false;
  isTouchDevice = false;
  readonly Mouse = new Mouse();
  /** Host pages set any truthy value to enable gamepads. */
  Gamepad: unknown = null;
  private readonly touchZones = new TouchZones(this);

  /** Frame in which each held arrow key was last pressed or repeated, by key code. */
  private readonly arrowPressFrames = new Map<number, number>();

  constructor() {
    Object.assign(this, keyCodes);
  }

  /** Starts to listen for key events. */
  initialize(): void {
    if (isMobileDevice()) {
      this.C = this.A;
      this.isTouchDevice = true;
    }
    document.addEventListener("keydown", (event) => isForHostPage(event) || this.onKeyDown(event.keyCode));
    // Also release a key that was pressed before a text field of the host page got the focus. Otherwise, the key would
    // stay pressed.
    document.addEventListener("keyup", (event) => {
      if (!isForHostPage(event) || this.press(event.keyCode)) this.onKeyUp(event.keyCode);
      // On a Mac, browsers do not report the release of other keys while the Command key is held.
      if (event.key === "Meta") this.releaseHeldKeys();
    });
  }

  update(): void {
    this.keyDown = false;
    this.keyUp = false;
    if (this.Mouse.initialized) this.Mouse.update();
    // `this.pressTimes.entries()` would create 256 arrays in each frame.
    for (let code = 0; code < KEY_COUNT; code++) {
      const frames = this.press(code) ? this.pressTimes[code]! + 1 : 0;
      this.pressTimes[code] = frames;
      if (this.release(code)) this.keys[code] = UP;
      this.triggeredKeys[code] = frames === 1 ? 1 : 0;
      const isRepeated = frames > REPEAT_DELAY_FRAMES && frames % REPEAT_INTERVAL_FRAMES === 0;
      this.repeatedKeys[code] = frames === 1 || isRepeated ? 1 : 0;
    }
    for (const arrow of this.arrowPressFrames.keys())
      if (!this.press(arrow)) this.arrowPressFrames.delete(arrow);
    if (this.Gamepad) pollGamepad(this);
  }

  /** Whether the virtual gamepad on the touchscreen is enabled. */
  get touchButtonsEnabled(): boolean {
    return this.touchZones.enabled;
  }

  set touchButtonsEnabled(enabled: boolean) {
    this.touchZones.enabled = enabled;
  }

  /**
   * Treats all keys and pointer buttons as released. A pointer button that is still down only works after a new press.
   */
  clear(): void {
    this.keys.fill(UP);
    this.triggeredKeys.fill(0);
    this.pressTimes.fill(0);
    if (this.Mouse.initialized) this.Mouse.clear();
  }

  /** Whether a key is held down. */
  press(code: number): boolean {
    return this.keys[code] === DOWN;
  }

  /** True for one frame after a key went down. */
  trigger(code: number): boolean {
    return this.triggeredKeys[code] === 1;
  }

  /** Like `trigger`, but repeats every fourth frame once the key has been held for 20 frames. */
  repeat(code: number): boolean {
    return this.repeatedKeys[code] === 1;
  }

  /** True for one frame after a key went up. */
  release(code: number): boolean {
    return this.keys[code] === RELEASED;
  }

  /**
   * Returns 4 if the left arrow key is held, 8 for right, 6 for up, 2 for down and 0 for none. If several are held, the
   * key that was pressed last decides; on touch devices, the first one in this order.
   */
  dir4(): number {
    if (this.isLeadingArrow(this.LEFT)) return 4;
    if (this.isLeadingArrow(this.RIGHT)) return 8;
    if (this.isLeadingArrow(this.UP)) return 6;
    if (this.isLeadingArrow(this.DOWN)) return 2;
    return 0;
  }

  /**
   * Returns 7 for left and up, 5 (not 9) for right and up, 3 for right and down, 1 for left and down, and otherwise the
   * result of `dir4`.
   */
  dir8(): number {
    const isLeft = this.press(this.LEFT);
    const isRight = this.press(this.RIGHT);
    if (isLeft && this.press(this.UP)) return 7;
    if (isRight && this.press(this.UP)) return 5;
    if (isRight && this.press(this.DOWN)) return 3;
    if (isLeft && this.press(this.DOWN)) return 1;
    return this.dir4();
  }

  private isLeadingArrow(arrow: number): boolean {
    if (!this.press(arrow)) return false;
    if (this.isTouchDevice) return true;
    const frame = this.arrowPressFrames.get(arrow) ?? 0;
    return [...this.arrowPressFrames].every(([other, otherFrame]) => other === arrow || otherFrame < frame);
  }

  /** Holds a key down until `releaseKey`. Also used by gamepads and touch buttons. */
  holdKey(code: number): void {
    this.keys[code] = DOWN;
    if (code >= this.LEFT && code <= this.DOWN) this.arrowPressFrames.set(code, Graphics.frameCount);
  }

  releaseKey(code: number): void {
    this.keys[code] = RELEASED;
    this.pressTimes[code] = 0;
  }

  private releaseHeldKeys(): void {
    for (const [code, state] of this.keys.entries()) if (state === DOWN) this.releaseKey(code);
  }

  private onKeyDown(code: number): void {
    if (Graphics.frozen) return;
    this.keyDown = true;
    this.holdKey(code);
  }

  private onKeyUp(code: number): void {
    this.keyUp = true;
    this.releaseKey(code);
  }
}

/** Whether a key event belongs to an element of the host page, such as a text field. */
export function isForHostPage({ target }: KeyboardEvent): boolean {
  return target instanceof Element && target !== Graphics.canvas && target.matches("body *");
}
