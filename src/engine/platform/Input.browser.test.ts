import { beforeEach, describe, expect, it, vi } from "vitest";
import { provide, type Services } from "../../services";
import { hosts } from "./hosts";
import { Input } from "./Input";

const ENTER = 13;
let input: Input;
let canvas: HTMLElement;
const screen = { frozen: false, frameCount: 1, x: 100, y: 50, scaleFactorX: 2, scaleFactorY: 2 };

function key(type: "keydown" | "keyup", keyCode: number): void {
  document.dispatchEvent(new KeyboardEvent(type, { keyCode }));
}

/** `down` are the fingers left on the screen, as points of the window. */
function touch(type: string, down: [number, number][], lifted: [number, number][] = []): void {
  const toTouch = ([clientX, clientY]: [number, number], identifier: number): Touch =>
    new Touch({ identifier, target: canvas, clientX, clientY });
  const fields = { touches: down.map(toTouch), changedTouches: lifted.map(toTouch) };
  canvas.dispatchEvent(new TouchEvent(type, { ...fields, bubbles: true, cancelable: true }));
}

const pointer = () => {
  const { buttons, x, y, buttonDown, buttonUp } = input.Mouse;
  return { left: buttons[1], right: buttons[3], x, y, buttonDown, buttonUp };
};

beforeEach(() => {
  canvas = document.body.appendChild(document.createElement("canvas"));
  screen.frozen = false;
  provide({ Graphics: { ...screen, canvas } as unknown as Services["Graphics"] });
  input = new Input();
  input.initialize();
  input.Mouse.initialize();
});

describe("keys", () => {
  it("trigger once and repeat while they are held", () => {
    key("keydown", ENTER);
    const [triggered, repeated]: number[][] = [[], []];
    for (let frame = 1; frame <= 30; frame++) {
      input.update();
      if (input.trigger(ENTER)) triggered.push(frame);
      if (input.repeat(ENTER)) repeated.push(frame);
    }
    expect([triggered, repeated]).toEqual([[1], [1, 24, 28]]);
  });

  it("are released for one frame, and never trigger when they go up at once", () => {
    key("keydown", ENTER);
    key("keyup", ENTER);
    expect(input.release(ENTER)).toBe(true);
    input.update();
    expect([input.release(ENTER), input.trigger(ENTER)]).toEqual([false, false]);
  });

  it("tell directions, and none when two arrows came together", () => {
    key("keydown", input.LEFT);
    expect([input.dir4(), input.dir8()]).toEqual([4, 4]);
    key("keydown", input.UP);
    expect([input.dir4(), input.dir8()]).toEqual([0, 7]);
  });
});

describe("mouse", () => {
  it("gives game coordinates and a release outside the picture", () => {
    canvas.dispatchEvent(
      new MouseEvent("mousedown", { button: 0, clientX: 110, clientY: 20, bubbles: true }),
    );
    expect(pointer()).toMatchObject({ left: 1, x: 20, y: 0, buttonDown: true });
    input.update();
    window.dispatchEvent(new MouseEvent("mouseup", { button: 0 }));
    expect(pointer()).toMatchObject({ left: 2, buttonUp: true });
    input.update();
    expect(pointer()).toMatchObject({ left: 0, buttonUp: false });
  });

  it("rolls towards the top when it is rolled away from the player", () => {
    canvas.dispatchEvent(new WheelEvent("wheel", { deltaY: -120 }));
    expect([input.Mouse.wheel, input.Mouse.wheelSpeed]).toEqual([1, 120]);
  });
});

describe("touch", () => {
  it("is the left button, and over nothing afterwards", () => {
    touch("touchstart", [[110, 60]]);
    expect(pointer()).toMatchObject({ left: 1, x: 20, y: 20, buttonDown: true });
    input.update();
    touch("touchend", [], [[120, 60]]);
    expect(pointer()).toMatchObject({ left: 2, x: 40, y: 20, buttonUp: true });
    input.update();
    expect(pointer().left).toBe(0);
    expect(pointer().x).toBeLessThan(0);
  });

  it("with two fingers is the right button, whichever is lifted first", () => {
    touch("touchstart", [[110, 60]]);
    touch("touchstart", [
      [110, 60],
      [200, 60],
    ]);
    expect(pointer()).toMatchObject({ left: 0, right: 1 });
    touch("touchend", [[200, 60]], [[110, 60]]);
    touch("touchmove", [[201, 60]]);
    expect(pointer()).toMatchObject({ left: 0, right: 1 });
    input.update();
    touch("touchend", [], [[201, 60]]);
    expect(pointer()).toMatchObject({ left: 0, right: 2 });
  });

  it("with two fingers scrolls, and a scroll is no tap", () => {
    touch("touchstart", [[110, 60]]);
    touch("touchstart", [
      [110, 60],
      [200, 60],
    ]);
    touch("touchmove", [
      [110, 63],
      [200, 63],
    ]);
    expect([input.Mouse.wheel, input.Mouse.wheelSpeed]).toEqual([-1, 60]);
    touch("touchmove", [
      [110, 90],
      [200, 90],
    ]);
    touch(
      "touchend",
      [],
      [
        [110, 90],
        [200, 90],
      ],
    );
    expect(pointer()).toMatchObject({ left: 0, right: 0, buttonUp: false });
  });

  it("is seen as down and then as released when it is shorter than a frame", () => {
    touch("touchstart", [[110, 60]]);
    touch("touchend", [], [[110, 60]]);
    expect(pointer()).toMatchObject({ left: 1, x: 20, buttonDown: true, buttonUp: false });
    input.update();
    expect(pointer()).toMatchObject({ left: 2, x: 20, buttonDown: false, buttonUp: true });
    input.update();
    expect(pointer()).toMatchObject({ left: 0, buttonUp: false });
    expect(pointer().x).toBeLessThan(0);
  });

  it("does nothing more once the input was cleared, until all fingers are up", () => {
    touch("touchstart", [[110, 60]]);
    input.clear();
    touch("touchmove", [[115, 60]]);
    touch("touchend", [], [[115, 60]]);
    expect(pointer()).toMatchObject({ left: 0, buttonUp: false });
    input.update();
    touch("touchstart", [[110, 60]]);
    expect(pointer().left).toBe(1);
  });

  it("leaves no button down when the system takes it away", () => {
    touch("touchstart", [[110, 60]]);
    touch("touchcancel", [], [[110, 60]]);
    expect(pointer()).toMatchObject({ left: 0, buttonUp: false });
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
    const corner: [number, number] = [5, innerHeight - 5];
    touch("touchstart", [corner], [corner]);
    expect(input.press(input.DOWN)).toBe(true);
    touch("touchend", [], [[innerWidth - 5, 5]]);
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
