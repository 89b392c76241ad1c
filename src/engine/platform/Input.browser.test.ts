import { beforeEach, describe, expect, it, vi } from "vitest";
import { provide, type Services } from "../../services";
import { hosts } from "./hosts";
import { Input } from "./Input";

const ENTER = 13;
let input: Input;
let canvas: HTMLElement;
const screen = { frozen: false, frameCount: 1, x: 100, y: 50, scaleFactorX: 2, scaleFactorY: 2 };

function dispatchKey(type: "keydown" | "keyup", keyCode: number): void {
  document.dispatchEvent(new KeyboardEvent(type, { keyCode }));
}

type Place = [x: number, y: number];

/** The fingers on the page, by their numbers, at points of the window. */
let fingers: Record<number, Place>;

/** Sets fingers down, moves or lifts them, all in one event. Those named in `beside` are not on the picture. */
function dispatchTouch(type: string, changed: Record<number, Place>, beside = false): void {
  const target = beside ? document.body : canvas;
  const toTouches = (places: Record<number, Place>): Touch[] =>
    Object.entries(places).map(
      ([id, [clientX, clientY]]) => new Touch({ identifier: Number(id), target, clientX, clientY }),
    );
  Object.assign(fingers, changed);
  if (["touchend", "touchcancel"].includes(type))
    for (const id of Object.keys(changed)) delete fingers[Number(id)];
  const fields = { touches: toTouches(fingers), changedTouches: toTouches(changed) };
  target.dispatchEvent(new TouchEvent(type, { ...fields, bubbles: true, cancelable: true }));
}

const pointerState = () => {
  const { buttons, x, y, buttonDown, buttonUp } = input.Mouse;
  return { left: buttons[1], right: buttons[3], x, y, buttonDown, buttonUp };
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
  it("trigger once and repeat while they are held", () => {
    dispatchKey("keydown", ENTER);
    const [triggered, repeated]: number[][] = [[], []];
    for (let frame = 1; frame <= 30; frame++) {
      input.update();
      if (input.trigger(ENTER)) triggered.push(frame);
      if (input.repeat(ENTER)) repeated.push(frame);
    }
    expect([triggered, repeated]).toEqual([[1], [1, 24, 28]]);
  });

  it("are released for one frame, and never trigger when they go up at once", () => {
    dispatchKey("keydown", ENTER);
    dispatchKey("keyup", ENTER);
    expect(input.release(ENTER)).toBe(true);
    input.update();
    expect([input.release(ENTER), input.trigger(ENTER)]).toEqual([false, false]);
  });

  it("trigger each time that a page holds them down, and not when it has let go", () => {
    const triggered = [1, 0, 0, 1, 1].map((state) => {
      input.keys[ENTER] = state;
      input.update();
      return input.trigger(ENTER);
    });
    expect(triggered).toEqual([true, false, false, true, false]);
  });

  it("tell directions, and none when two arrows came together", () => {
    dispatchKey("keydown", input.LEFT);
    expect([input.dir4(), input.dir8()]).toEqual([4, 4]);
    dispatchKey("keydown", input.UP);
    expect([input.dir4(), input.dir8()]).toEqual([0, 7]);
  });
});

describe("mouse", () => {
  it("gives game coordinates and a release outside the picture", () => {
    canvas.dispatchEvent(
      new MouseEvent("mousedown", { button: 0, clientX: 110, clientY: 20, bubbles: true }),
    );
    expect(pointerState()).toMatchObject({ left: 1, x: 20, y: 0, buttonDown: true });
    input.update();
    window.dispatchEvent(new MouseEvent("mouseup", { button: 0 }));
    expect(pointerState()).toMatchObject({ left: 2, buttonUp: true });
    input.update();
    expect(pointerState()).toMatchObject({ left: 0, buttonUp: false });
  });

  it("is over nothing once it has left the picture, but keeps what it pulls until the button is up", () => {
    const at = { button: 0, clientX: 110, clientY: 60, bubbles: true };
    const leaveCanvas = (): boolean => {
      canvas.dispatchEvent(new MouseEvent("mouseleave"));
      input.update();
      return pointerState().x < 0;
    };
    canvas.dispatchEvent(new MouseEvent("mousemove", at));
    expect(leaveCanvas()).toBe(true);
    canvas.dispatchEvent(new MouseEvent("mousedown", at));
    expect(leaveCanvas()).toBe(false);
    document.body.dispatchEvent(new MouseEvent("mouseup", at));
    expect(pointerState().x).toBe(20);
    for (let frame = 0; frame < 2; frame++) input.update();
    expect(pointerState().x).toBeLessThan(0);
  });

  it("works on a tablet as well", () => {
    vi.spyOn(navigator, "userAgent", "get").mockReturnValue("iPad");
    input = new Input();
    input.initialize();
    input.Mouse.initialize();
    vi.restoreAllMocks();
    expect([input.isTouchDevice, input.Mouse.x < 0]).toEqual([true, true]);
    canvas.dispatchEvent(new MouseEvent("mousedown", { button: 0, clientX: 110, clientY: 60 }));
    expect(pointerState()).toMatchObject({ left: 1, x: 20 });
  });

  it("rolls towards the top when it is rolled away from the player", () => {
    canvas.dispatchEvent(new WheelEvent("wheel", { deltaY: -120 }));
    expect([input.Mouse.wheel, input.Mouse.wheelSpeed]).toEqual([1, 120]);
  });
});

describe("touch", () => {
  const left: Place = [110, 60];
  const right: Place = [200, 60];

  /** The states of the right button in the frames that follow. */
  const rightButton = (): number[] =>
    [0, 1, 2].map(() => {
      const state = input.Mouse.buttons[3];
      input.update();
      return state;
    });

  it("is the left button, and over nothing afterwards", () => {
    dispatchTouch("touchstart", { 0: left });
    expect(pointerState()).toMatchObject({ left: 1, x: 20, y: 20, buttonDown: true });
    input.update();
    dispatchTouch("touchend", { 0: [120, 60] });
    expect(pointerState()).toMatchObject({ left: 2, x: 40, y: 20, buttonUp: true });
    input.update();
    expect(pointerState().left).toBe(0);
    expect(pointerState().x).toBeLessThan(0);
  });

  it.each([
    [
      "in one event",
      () => dispatchTouch("touchstart", { 0: left, 1: right }),
      () => dispatchTouch("touchend", { 0: left, 1: right }),
    ],
    [
      "finger by finger",
      () => {
        dispatchTouch("touchstart", { 0: left });
        input.update();
        dispatchTouch("touchstart", { 1: right });
      },
      () => {
        dispatchTouch("touchend", { 0: left });
        dispatchTouch("touchmove", { 1: [201, 60] });
        dispatchTouch("touchend", { 1: [201, 60] });
      },
    ],
  ])("with two fingers is the right button once they are lifted, %s, time and again", (_, setDown, lift) => {
    for (let round = 0; round < 2; round++) {
      setDown();
      expect(pointerState()).toMatchObject({ left: 0, right: 0 });
      lift();
      expect([pointerState().left, rightButton()]).toEqual([0, [1, 2, 0]]);
    }
    input.clear();
    setDown();
    lift();
    expect(rightButton()).toEqual([1, 2, 0]);
  });

  it("with two fingers scrolls or pinches, and neither is a tap", () => {
    dispatchTouch("touchstart", { 0: left, 1: right });
    dispatchTouch("touchmove", { 0: [110, 63], 1: [200, 63] });
    expect([input.Mouse.wheel, input.Mouse.wheelSpeed]).toEqual([-1, 60]);
    dispatchTouch("touchmove", { 0: [110, 90], 1: [200, 90] });
    dispatchTouch("touchend", { 0: [110, 90], 1: [200, 90] });
    expect(rightButton()).toEqual([0, 0, 0]);
    dispatchTouch("touchstart", { 0: left, 1: right });
    dispatchTouch("touchmove", { 0: [90, 40], 1: [220, 80] });
    expect(input.Mouse.wheelSpeed).toBe(0);
    dispatchTouch("touchend", { 0: [90, 40], 1: [220, 80] });
    expect(rightButton()).toEqual([0, 0, 0]);
  });

  it("does not notice a hand that rests beside the picture", () => {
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

  it.each([
    ["lies still holds the device", 3, [1, 1], [0, 0, 0]],
    ["is on its way is one of two", 20, [0, 0], [1, 2, 0]],
  ])("of a first finger that %s when the next one comes", (_, way, states, rightStates) => {
    dispatchTouch("touchstart", { 0: left });
    for (let frame = 0; frame < 40; frame++) {
      input.update();
      dispatchTouch("touchmove", { 0: [left[0] + (frame % 2) * way, left[1]] });
    }
    input.update();
    dispatchTouch("touchstart", { 1: right });
    expect([pointerState().left, Number(input.Mouse.isNewlyPressed(1))]).toEqual(states);
    dispatchTouch("touchend", { 1: right });
    for (let frame = 0; frame < 2; frame++) input.update();
    dispatchTouch("touchend", { 0: left });
    expect(rightButton()).toEqual(rightStates);
  });

  it("is seen as down and then as released when it is shorter than a frame", () => {
    dispatchTouch("touchstart", { 0: left });
    dispatchTouch("touchend", { 0: left });
    expect(pointerState()).toMatchObject({ left: 1, x: 20, buttonDown: true, buttonUp: false });
    input.update();
    expect(pointerState()).toMatchObject({ left: 2, x: 20, buttonDown: false, buttonUp: true });
    input.update();
    expect(pointerState()).toMatchObject({ left: 0, buttonUp: false });
    expect(pointerState().x).toBeLessThan(0);
  });

  it("does nothing more once the input was cleared, but the next finger does", () => {
    dispatchTouch("touchstart", { 0: left });
    input.clear();
    dispatchTouch("touchmove", { 0: [115, 60] });
    expect(pointerState()).toMatchObject({ left: 0, buttonUp: false });
    dispatchTouch("touchstart", { 1: right });
    dispatchTouch("touchend", { 0: [115, 60] });
    expect(pointerState()).toMatchObject({ left: 1, right: 0, x: 200 });
  });

  it("leaves no button down when the system takes it away", () => {
    dispatchTouch("touchstart", { 0: left });
    dispatchTouch("touchcancel", { 0: left });
    expect(pointerState()).toMatchObject({ left: 0, buttonUp: false });
  });
});

describe("a page around the picture", () => {
  let field: HTMLElement;
  beforeEach(() => {
    field = document.body.appendChild(document.createElement("input"));
  });

  it.each([
    [TouchEvent, ["touchstart", "touchmove", "touchend"]],
    [MouseEvent, ["mousedown", "mouseup", "contextmenu"]],
  ])("hears each %o that does not begin there, and the browser answers it", (Kind, types) => {
    const isAnswered = (target: HTMLElement) => (type: string) =>
      target.dispatchEvent(new Kind(type, { bubbles: true, cancelable: true }));
    expect(types.map(isAnswered(field))).toEqual([true, true, true]);
    expect(types.map(isAnswered(canvas))).toEqual([false, false, false]);
  });

  it("has what is written into its fields for itself", () => {
    const strike = (type: string) =>
      field.dispatchEvent(new KeyboardEvent(type, { keyCode: ENTER, bubbles: true }));
    strike("keydown");
    strike("keyup");
    expect([input.keyDown, input.keyUp]).toEqual([false, false]);
    dispatchKey("keydown", ENTER);
    strike("keyup");
    expect(input.release(ENTER)).toBe(true);
  });
});

describe("other devices", () => {
  it("a gamepad presses keys, by its stick as well, and lets go of them when it is unplugged", () => {
    const pressed = { pressed: true };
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

  it("a finger holds the key of the zone that it was set down on", () => {
    input.touchButtonsEnabled = true;
    dispatchTouch("touchstart", { 0: [5, innerHeight - 5] });
    expect(input.press(input.DOWN)).toBe(true);
    dispatchTouch("touchend", { 0: [innerWidth - 5, 5] });
    expect(input.release(input.DOWN)).toBe(true);
  });

  it("a desktop shell tells where the pointer is when its window does not", () => {
    provide({ $PARAMS: { platform: { isSteamOS: true } } as Services["$PARAMS"] });
    const place = { x: screenX + 110, y: screenY + 60 };
    hosts.desktopShell = { cursorPosition: () => place } as unknown as typeof hosts.desktopShell;
    Object.assign(screen, { width: 1280, height: 720 });
    provide({ Graphics: { ...screen, canvas } as unknown as Services["Graphics"] });
    input.update();
    expect(input.Mouse).toMatchObject({ x: 20, y: 20, moved: true });
    input.update();
    expect(input.Mouse.moved).toBe(false);
    delete hosts.desktopShell;
  });
});
