/*
 * Drives `Input` and its `Mouse` with dispatched DOM events and checks the state that a game would
 * poll. Each test gets a new canvas and a new `Input`, and small helpers build the key and touch
 * events. `input.update()` ends a frame and moves states on, so the number and place of the
 * updates in a test matter. A mouse button reads 1 while it is down, 2 in the frame of its release
 * and 0 when it is up. Positions are sent in CSS pixels and expected in game pixels.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { provide, type Services } from "../../services";
import { hosts } from "./hosts";
import { Input } from "./Input";

const ENTER = 13;
let input: Input;
let canvas: HTMLElement;
/**
 * A position on the page becomes a game position by subtracting the canvas offset and multiplying
 * by the scale: (110, 60) gives ((110 - 100) * 2, (60 - 50) * 2) = (20, 20).
 */
const screen = { frozen: false, frameCount: 1, x: 100, y: 50, scaleFactorX: 2, scaleFactorY: 2 };

function dispatchKey(type: "keydown" | "keyup", keyCode: number): void {
  document.dispatchEvent(new KeyboardEvent(type, { keyCode }));
}

type Position = [x: number, y: number];

/** Positions of all fingers on the host page, in CSS pixels, by their identifiers. */
let fingers: Record<number, Position>;

/** Dispatches one touch event for several fingers. With `isOutside`, the fingers are not on the canvas. */
function dispatchTouch(type: string, changed: Record<number, Position>, isOutside = false): void {
  const target = isOutside ? document.body : canvas;
  const toTouches = (positions: Record<number, Position>): Touch[] =>
    Object.entries(positions).map(
      ([id, [clientX, clientY]]) => new Touch({ identifier: Number(id), target, clientX, clientY }),
    );
  Object.assign(fingers, changed);
  // As in a browser, `touches` no longer contains the lifted fingers, while `changedTouches` does.
  // `Fingers` forgets each finger that is missing in `touches` when another one goes down, so a
  // wrong list would change the gesture.
  if (["touchend", "touchcancel"].includes(type))
    for (const id of Object.keys(changed)) delete fingers[Number(id)];
  const fields = { touches: toTouches(fingers), changedTouches: toTouches(changed) };
  target.dispatchEvent(new TouchEvent(type, { ...fields, bubbles: true, cancelable: true }));
}

const pointerState = () => {
  const { buttons, x, y, buttonDown, buttonUp, pressedAt } = input.Mouse;
  return { left: buttons[1], right: buttons[3], x, y, buttonDown, buttonUp, pressedAt };
};

beforeEach(() => {
  canvas = document.body.appendChild(document.createElement("canvas"));
  screen.frozen = false;
  fingers = {};
  provide({ Graphics: { ...screen, canvas } as unknown as Services["Graphics"] });
  input = new Input();
  input.initialize();
  input.Mouse.initialize();
});

describe("keys", () => {
  it("trigger once, and repeat while they are held", () => {
    dispatchKey("keydown", ENTER);
    const [triggered, repeated]: number[][] = [[], []];
    // A held key repeats in the frame of the press, again 23 frames later, and then after 4 more
    // frames: 1, 24, 28.
    for (let frame = 1; frame <= 30; frame++) {
      input.update();
      if (input.trigger(ENTER)) triggered.push(frame);
      if (input.repeat(ENTER)) repeated.push(frame);
    }
    expect([triggered, repeated]).toEqual([[1], [1, 24, 28]]);
  });

  it("are released for one frame, and do not trigger if they went down and up within a frame", () => {
    dispatchKey("keydown", ENTER);
    dispatchKey("keyup", ENTER);
    expect(input.release(ENTER)).toBe(true);
    input.update();
    expect([input.release(ENTER), input.trigger(ENTER)]).toEqual([false, false]);
  });

  it("are released with the Command key, since a Mac does not report their own release", () => {
    dispatchKey("keydown", ENTER);
    document.dispatchEvent(new KeyboardEvent("keyup", { key: "Meta" }));
    expect(input.release(ENTER)).toBe(true);
  });

  it("trigger again if they go down after a short release or after `clear`", () => {
    const pressKey = (): boolean => {
      dispatchKey("keydown", ENTER);
      input.update();
      return input.trigger(ENTER);
    };
    expect(pressKey()).toBe(true);
    // No update runs between this release and the next press, so the key is never up at the end of
    // a frame, yet the press must count as a new one.
    dispatchKey("keyup", ENTER);
    expect(pressKey()).toBe(true);
    input.clear();
    expect([input.trigger(ENTER), pressKey()]).toEqual([false, true]);
  });

  it("trigger each time that a host page sets them to down in `keys`", () => {
    // Only a change from 0 to 1 triggers. The fifth frame writes 1 again over a held key and
    // therefore gives false.
    const triggered = [1, 0, 0, 1, 1].map((state) => {
      input.keys[ENTER] = state;
      input.update();
      return input.trigger(ENTER);
    });
    expect(triggered).toEqual([true, false, false, true, false]);
  });

  it("return a direction, and none in `dir4` for two arrows in the same frame", () => {
    dispatchKey("keydown", input.LEFT);
    expect([input.dir4(), input.dir8()]).toEqual([4, 4]);
    dispatchKey("keydown", input.UP);
    expect([input.dir4(), input.dir8()]).toEqual([0, 7]);
  });
});

describe("mouse", () => {
  it("has game coordinates, and is released outside the canvas too", () => {
    // The press lies 30 CSS pixels above the top edge at 50, which would give y = (20 - 50) * 2 =
    // -60. The position is limited to the canvas, so y is 0.
    canvas.dispatchEvent(
      new MouseEvent("mousedown", { button: 0, clientX: 110, clientY: 20, bubbles: true }),
    );
    const pressedAt = { x: 20, y: 0 };
    expect(pointerState()).toMatchObject({ left: 1, ...pressedAt, buttonDown: true, pressedAt });
    input.update();
    window.dispatchEvent(new MouseEvent("mouseup", { button: 0 }));
    expect(pointerState()).toMatchObject({ left: 2, buttonUp: true, pressedAt: null });
    input.update();
    expect(pointerState()).toMatchObject({ left: 0, buttonUp: false });
  });

  it("moves off the screen when it leaves the canvas, but not while a button is held", () => {
    const at = { button: 0, clientX: 110, clientY: 60, bubbles: true };
    const leaveCanvas = (): boolean => {
      canvas.dispatchEvent(new MouseEvent("mouseleave"));
      input.update();
      return pointerState().x < 0;
    };
    canvas.dispatchEvent(new MouseEvent("mousemove", at));
    expect(input.Mouse).toMatchObject({ x: 20, y: 20, moved: true });
    expect(leaveCanvas()).toBe(true);
    canvas.dispatchEvent(new MouseEvent("mousedown", at));
    expect(leaveCanvas()).toBe(false);
    // The release happens outside the canvas. The pointer keeps its position at first, so that the
    // game can still see where the button was released, and is off the screen after two updates.
    document.body.dispatchEvent(new MouseEvent("mouseup", at));
    expect(pointerState().x).toBe(20);
    for (let frame = 0; frame < 2; frame++) input.update();
    expect(pointerState().x).toBeLessThan(0);
  });

  it("is off the screen of a tablet until a button is pressed", () => {
    vi.spyOn(navigator, "userAgent", "get").mockReturnValue("iPad");
    input = new Input();
    input.initialize();
    input.Mouse.initialize();
    vi.restoreAllMocks();
    expect([input.isTouchDevice, input.Mouse.x < 0]).toEqual([true, true]);
    canvas.dispatchEvent(new MouseEvent("mousedown", { button: 0, clientX: 110, clientY: 60 }));
    expect(pointerState()).toMatchObject({ left: 1, x: 20 });
  });

  it("scrolls to the top for one frame when the wheel turns away from the player", () => {
    canvas.dispatchEvent(new WheelEvent("wheel", { deltaY: -120 }));
    expect(input.Mouse).toMatchObject({ wheel: 1, wheelSpeed: 120, wheelChanged: true });
    input.update();
    expect(input.Mouse).toMatchObject({ wheel: 0, wheelSpeed: 0, wheelChanged: false });
  });
});

describe("touch", () => {
  const left: Position = [110, 60];
  const right: Position = [200, 60];

  /** Returns the state of the right button in the next three frames. */
  const rightButtonStates = (): number[] =>
    [0, 1, 2].map(() => {
      const state = input.Mouse.buttons[3];
      input.update();
      return state;
    });

  it("is the left button, and moves the pointer off the screen when it ends", () => {
    dispatchTouch("touchstart", { 0: left });
    expect(pointerState()).toMatchObject({ left: 1, x: 20, y: 20, buttonDown: true });
    input.update();
    // The finger is lifted 10 CSS pixels further right, and the pointer follows to x = (120 - 100)
    // * 2 = 40 for the release frame before it leaves the screen.
    dispatchTouch("touchend", { 0: [120, 60] });
    expect(pointerState()).toMatchObject({ left: 2, x: 40, y: 20, buttonUp: true });
    input.update();
    expect(pointerState().left).toBe(0);
    expect(pointerState().x).toBeLessThan(0);
  });

  it.each([
    [
      "both at once",
      () => dispatchTouch("touchstart", { 0: left, 1: right }),
      () => dispatchTouch("touchend", { 0: left, 1: right }),
    ],
    [
      "one after the other",
      () => {
        dispatchTouch("touchstart", { 0: left });
        input.update();
        dispatchTouch("touchstart", { 1: right });
      },
      () => {
        dispatchTouch("touchend", { 0: left });
        // The remaining finger moves by 1 pixel, less than the tolerance of 10, so the gesture
        // still counts as a tap.
        dispatchTouch("touchmove", { 1: [201, 60] });
        dispatchTouch("touchend", { 1: [201, 60] });
      },
    ],
  ])("with two fingers is the right button when lifted, %s, every time", (_, setDown, lift) => {
    for (let round = 0; round < 2; round++) {
      setDown();
      // The second finger cancels the left press that the first one began, and the right button
      // waits until both fingers are lifted, since they might still scroll.
      expect(pointerState()).toMatchObject({ left: 0, right: 0, buttonDown: false });
      expect(input.Mouse.isNewlyPressed(1)).toBe(false);
      lift();
      expect([pointerState().left, rightButtonStates()]).toEqual([0, [1, 2, 0]]);
      expect(pointerState().x).toBeLessThan(0);
    }
    input.clear();
    setDown();
    lift();
    expect(rightButtonStates()).toEqual([1, 2, 0]);
  });

  it("with two fingers that move scrolls or pinches, and does not tap", () => {
    dispatchTouch("touchstart", { 0: left, 1: right });
    // Each finger moves 3 pixels down and adds 3 / 2 * 20 = 30, together 60. That is still within
    // the tap tolerance; only the next move, to 30 pixels from the start, rules out a click.
    dispatchTouch("touchmove", { 0: [110, 63], 1: [200, 63] });
    expect([input.Mouse.wheel, input.Mouse.wheelSpeed]).toEqual([-1, 60]);
    dispatchTouch("touchmove", { 0: [110, 90], 1: [200, 90] });
    dispatchTouch("touchend", { 0: [110, 90], 1: [200, 90] });
    expect(rightButtonStates()).toEqual([0, 0, 0]);
    dispatchTouch("touchstart", { 0: left, 1: right });
    // One finger moves 20 pixels up and the other 20 down, so their shares of -200 and 200 cancel
    // out. Each has moved about 28 pixels from its start, so lifting them is no tap either.
    dispatchTouch("touchmove", { 0: [90, 40], 1: [220, 80] });
    expect(input.Mouse.wheelSpeed).toBe(0);
    dispatchTouch("touchend", { 0: [90, 40], 1: [220, 80] });
    expect(rightButtonStates()).toEqual([0, 0, 0]);
  });

  it("ignores a hand that rests outside the canvas", () => {
    dispatchTouch("touchstart", { 5: [5, 5] }, true);
    dispatchTouch("touchstart", { 0: left });
    expect(pointerState()).toMatchObject({ left: 1, right: 0, x: 20 });
    input.update();
    dispatchTouch("touchmove", { 5: [9, 9] }, true);
    dispatchTouch("touchend", { 5: [9, 9] }, true);
    window.dispatchEvent(new MouseEvent("mouseup", { button: 0 }));
    expect(pointerState()).toMatchObject({ left: 1, x: 20 });
    dispatchTouch("touchend", { 0: left });
    expect(pointerState().left).toBe(2);
  });

  it("does not keep a mouse button down that is released after the touch", () => {
    canvas.dispatchEvent(new MouseEvent("mousedown", { button: 2 }));
    input.update();
    dispatchTouch("touchstart", { 0: left });
    dispatchTouch("touchend", { 0: left });
    window.dispatchEvent(new MouseEvent("mouseup", { button: 2 }));
    expect(pointerState().right).toBe(2);
  });

  it.each([
    ["left button if the first finger stays still", 3, [1, 1], [0, 0, 0]],
    ["right button if the first finger moves", 20, [0, 0], [1, 2, 0]],
  ])("of a second finger is the %s", (_, step, states, rightStates) => {
    let time = 0;
    // `Fingers` measures rest by the time stamps of events, so the test sets them itself instead
    // of waiting.
    vi.spyOn(Event.prototype, "timeStamp", "get").mockImplementation(() => time);
    dispatchTouch("touchstart", { 0: left });
    // A slow phone runs only 10 frames in 600 milliseconds.
    for (let frame = 0; frame < 10; frame++) {
      input.update();
      time += 60;
      // With a step of 3 the finger stays within 10 pixels of its resting place, so at 600 ms it
      // has rested longer than 500 ms and is forgotten when the second finger arrives, which then
      // counts as the only one. With a step of 20 each jump restarts the resting time, so the
      // second finger makes a pair.
      dispatchTouch("touchmove", { 0: [left[0] + (frame % 2) * step, left[1]] });
    }
    input.update();
    dispatchTouch("touchstart", { 1: right });
    expect([pointerState().left, Number(input.Mouse.isNewlyPressed(1))]).toEqual(states);
    dispatchTouch("touchend", { 1: right });
    // `time` stands still here, so the delay between the two lifts is 0 ms however many frames
    // run, and the pair still counts as a tap.
    for (let frame = 0; frame < 2; frame++) input.update();
    dispatchTouch("touchend", { 0: left });
    expect(rightButtonStates()).toEqual(rightStates);
  });

  it("that is shorter than a frame is down in one frame and released in the next", () => {
    dispatchTouch("touchstart", { 0: left });
    // Both events arrive before an update. The release is held back by one frame, since a game
    // that polls once per frame would otherwise never see the button down.
    dispatchTouch("touchend", { 0: left });
    expect(pointerState()).toMatchObject({ left: 1, x: 20, buttonDown: true, buttonUp: false });
    input.update();
    expect(pointerState()).toMatchObject({ left: 2, x: 20, buttonDown: false, buttonUp: true });
    input.update();
    expect(pointerState()).toMatchObject({ left: 0, buttonUp: false });
    expect(pointerState().x).toBeLessThan(0);
  });

  it("has no effect after `clear`, but the next finger does", () => {
    dispatchTouch("touchstart", { 0: left });
    input.clear();
    dispatchTouch("touchmove", { 0: [115, 60] });
    expect(pointerState()).toMatchObject({ left: 0, buttonUp: false });
    dispatchTouch("touchstart", { 1: right });
    // The cleared finger is unknown to `Fingers`, so lifting it neither releases the left button
    // nor disturbs the press of the new finger.
    dispatchTouch("touchend", { 0: [115, 60] });
    expect(pointerState()).toMatchObject({ left: 1, right: 0, x: 200 });
  });

  it("leaves no button down when the system interrupts it", () => {
    dispatchTouch("touchstart", { 0: left });
    // An interrupted touch clears the mouse instead of releasing the button, so `buttonUp` stays
    // false and the game sees no click.
    dispatchTouch("touchcancel", { 0: left });
    expect(pointerState()).toMatchObject({ left: 0, buttonUp: false });
  });
});

describe("elements of the host page", () => {
  let field: HTMLElement;
  beforeEach(() => {
    field = document.body.appendChild(document.createElement("input"));
  });

  it.each([
    [TouchEvent, ["touchstart", "touchmove", "touchend"]],
    [MouseEvent, ["mousedown", "mouseup", "contextmenu"]],
  ])("receive each %o, and only events on the canvas are prevented", (Kind, types) => {
    // `dispatchEvent` returns false if a listener has called `preventDefault` on a cancelable
    // event.
    const isNotPrevented = (target: HTMLElement) => (type: string) =>
      target.dispatchEvent(new Kind(type, { bubbles: true, cancelable: true }));
    expect(types.map(isNotPrevented(field))).toEqual([true, true, true]);
    expect(types.map(isNotPrevented(canvas))).toEqual([false, false, false]);
  });

  it("receive keys that the game then ignores", () => {
    const typeInField = (type: string) =>
      field.dispatchEvent(new KeyboardEvent(type, { keyCode: ENTER, bubbles: true }));
    typeInField("keydown");
    typeInField("keyup");
    expect([input.keyDown, input.keyUp]).toEqual([false, false]);
    dispatchKey("keydown", ENTER);
    expect(input.keyDown).toBe(true);
    // The key went down in the game, but its release reaches the field, as when the focus moves in
    // between. It must still count, or the key would stay held.
    typeInField("keyup");
    expect(input.release(ENTER)).toBe(true);
  });
});

describe("other devices", () => {
  it("a gamepad presses keys by its buttons and its stick, and releases them when it is disconnected", () => {
    const pressed = { pressed: true };
    // `getGamepads` may contain null for an empty slot, so the gamepad sits at index 1 here. An
    // axis of -0.9 counts as left, and 0 presses no direction.
    const pads = [null, { connected: true, axes: [-0.9, 0], buttons: [pressed] }];
    vi.spyOn(navigator, "getGamepads").mockReturnValue(pads as unknown as Gamepad[]);
    input.Gamepad = true;
    input.update();
    expect([input.press(input.LEFT), input.press(input.A), input.press(input.UP)]).toEqual([
      true,
      true,
      false,
    ]);
    input.update();
    expect(input.trigger(input.A)).toBe(true);
    pads.pop();
    input.update();
    expect([input.release(input.LEFT), input.release(input.A)]).toEqual([true, true]);
  });

  it("a finger holds the key of the zone where it went down", () => {
    input.touchButtonsEnabled = true;
    // The finger goes down in the bottom left corner and is lifted in the top right one. The
    // release applies to the key chosen at the start, not to the zone under the finger at the end.
    dispatchTouch("touchstart", { 0: [5, innerHeight - 5] });
    expect(input.press(input.DOWN)).toBe(true);
    dispatchTouch("touchend", { 0: [innerWidth - 5, 5] });
    expect(input.release(input.DOWN)).toBe(true);
  });

  it("a desktop shell provides the pointer position if its window receives no mouse events", () => {
    provide({ $PARAMS: { platform: { isSteamOS: true } } as Services["$PARAMS"] });
    // The shell reports screen coordinates. Subtracting the window's position leaves (110, 60) on
    // the page, which is (20, 20) in the game.
    const position = { x: screenX + 110, y: screenY + 60 };
    hosts.desktopShell = { cursorPosition: () => position } as unknown as typeof hosts.desktopShell;
    Object.assign(screen, { width: 1280, height: 720 });
    provide({ Graphics: { ...screen, canvas } as unknown as Services["Graphics"] });
    input.update();
    expect(input.Mouse).toMatchObject({ x: 20, y: 20, moved: true });
    input.update();
    expect(input.Mouse.moved).toBe(false);
    delete hosts.desktopShell;
  });
});
