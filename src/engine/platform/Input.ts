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
 * The state of keyboard, mouse and touch, to be polled. Events change it as they come; `update`, once a frame, ends what
 * counts for a single one and tells how long keys are held. Key codes beyond 255 are ignored.
 */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the constructor copies the codes onto the instance
export class Input {
  // Buttons by meaning, each the code of a key.
  LEFT = 37;
  UP = 38;
  RIGHT = 39;
  DOWN = 40;
  A = 16;
  B = 88;
  /** Confirms. On a phone it is the code of `A`. */
  C = 13;
  X = 65;
  Y = 83;
  Z = 68;
  L = 81;
  R = 87;
  START = 13;
  SELECT = 68;

  keys = new Uint8Array(KEY_COUNT);
  /** Updates for which each key has been down. */
  pressTimes = new Uint32Array(KEY_COUNT);
  triggeredKeys = new Uint8Array(KEY_COUNT);
  repeatedKeys = new Uint8Array(KEY_COUNT);
  /** Whether any key went down, or up, since the last update. */
  keyDown = false;
  keyUp = false;
  isTouchDevice = false;
  readonly Mouse = new Mouse();
  /** The host page puts the player's gamepad here, or just true, to let gamepads press keys. */
  Gamepad: unknown = null;
  private readonly touchZones = new TouchZones(this);

  /** The frame in which each arrow that is down went down. */
  private readonly arrowPressFrames = new Map<number, number>();

  constructor() {
    Object.assign(this, keyCodes);
  }

  initialize(): void {
    if (isMobileDevice()) {
      this.C = this.A;
      this.isTouchDevice = true;
    }
    document.addEventListener("keydown", (event) => isForHostPage(event) || this.onKeyDown(event.keyCode));
    // A key may have been down already when a field got the focus.
    document.addEventListener("keyup", (event) => {
      if (!isForHostPage(event) || this.press(event.keyCode)) this.onKeyUp(event.keyCode);
    });
  }

  update(): void {
    this.keyDown = false;
    this.keyUp = false;
    if (this.Mouse.initialized) this.Mouse.update();
    for (const [code, time] of this.pressTimes.entries()) {
      const frames = this.press(code) ? time + 1 : 0;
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

  /** Whether touches anywhere on the window press keys, as the buttons of a controller would lie there. */
  get touchButtonsEnabled(): boolean {
    return this.touchZones.enabled;
  }

  set touchButtonsEnabled(enabled: boolean) {
    this.touchZones.enabled = enabled;
  }

  /** Forgets what is held. A pointer button that is down stays without effect until it is up. */
  clear(): void {
    this.keys.fill(UP);
    this.triggeredKeys.fill(0);
    this.pressTimes.fill(0);
    if (this.Mouse.initialized) this.Mouse.clear();
  }

  press(code: number): boolean {
    return this.keys[code] === DOWN;
  }

  /** True for one frame after a key went down. */
  trigger(code: number): boolean {
    return this.triggeredKeys[code] === 1;
  }

  /** As `trigger`, and again every fourth frame while the key is held. */
  repeat(code: number): boolean {
    return this.repeatedKeys[code] === 1;
  }

  release(code: number): boolean {
    return this.keys[code] === RELEASED;
  }

  /** The arrow that was pressed last: 4 left, 8 right, 6 up, 2 down, 0 none or several at once. */
  dir4(): number {
    if (this.isLeadingArrow(this.LEFT)) return 4;
    if (this.isLeadingArrow(this.RIGHT)) return 8;
    if (this.isLeadingArrow(this.UP)) return 6;
    if (this.isLeadingArrow(this.DOWN)) return 2;
    return 0;
  }

  /** As `dir4`, with 7, 5, 3 and 1 for two arrows at once, from left and up clockwise. */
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

  /** Holds a key down, whatever does the pressing. */
  holdKey(code: number): void {
    this.keys[code] = DOWN;
    if (code >= this.LEFT && code <= this.DOWN) this.arrowPressFrames.set(code, Graphics.frameCount);
  }

  releaseKey(code: number): void {
    this.keys[code] = RELEASED;
    this.pressTimes[code] = 0;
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

/** Whether a key goes to a field or a button that the page shows beside the game. */
export function isForHostPage({ target }: KeyboardEvent): boolean {
  return target instanceof Element && target !== Graphics.canvas && target.matches("body *");
}
