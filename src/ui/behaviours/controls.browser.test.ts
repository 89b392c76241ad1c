/*
 * Checks the interface behaviours in a real browser: conditions, keyboard focus, dragging,
 * animations, texts, input boxes, clipping and drawing. Before each test a new test interface
 * opens on a shared `scene` object, whose `press` mock records the actions that controls run. A
 * test builds controls from descriptors, changes them or sets the state of `Input`, and lets
 * frames pass with `runFrame`. It then compares the fields of the controls, the events they
 * emitted or the pixels on the screen. Most expected numbers follow from the frames in the
 * descriptors, so a change to one needs a change to the other.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import {
  createControl,
  holdPointer,
  openTestInterface,
  releasePointer,
  runFrame,
  tap,
} from "../../../tests/testInterface";
import { saveObject } from "../../../tests/testSaving";
import { addTestPicture, drawnBounds } from "../../../tests/testScreen";
import { Font } from "../../engine/graphics/Font";
import { Color } from "../../engine/platform/Color";
import { Rect } from "../../engine/platform/Rect";
import { GlobalEventManager, Input, LanguageManager } from "../../services";
import { Component_TextRenderer } from "../../text/Component_TextRenderer";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_Text } from "../framework/Object_Text";
import type { Object_UIElement } from "../framework/Object_UIElement";
import type { AnimationStep, UIAnimationRecord } from "./animationSteps";
import { Component_Draggable } from "./Component_Draggable";
import { Component_Handler, type Condition } from "./Component_Handler";

const scene = { press: vi.fn() };

// The mock outlives a single test, so its calls must be cleared here. Otherwise
// `not.toHaveBeenCalled` and the list of calls in the focus test would depend on the order of the
// tests.
beforeEach(() => {
  scene.press.mockReset();
  openTestInterface(scene);
});

describe("a condition", () => {
  // Values are compared without conversion: 1 does not equal true or "1", and 0 differs from ""
  // although a loose comparison would call them equal. With two comparisons, a failed `equalTo` is
  // enough to make the result false, even though 1 is less than 5. A condition without a
  // comparison does not hold, even if its field is true.
  it.each<[boolean, Condition]>([
    [true, { field: 1, equalTo: 1 }],
    [false, { field: 1, equalTo: true }],
    [false, { field: "1", equalTo: 1 }],
    [true, { field: 0, notEqualTo: "" }],
    [true, { field: 2, greaterThan: 1 }],
    [false, { field: 2, lessThan: 1 }],
    [false, { field: 1, equalTo: 2, lessThan: 5 }],
    [false, { field: true }],
  ])("is %s for %j", (holds, condition) => {
    expect(Component_Handler.checkCondition(null, condition)).toBe(holds);
  });
});

describe("the keyboard focus", () => {
  it("moves from control to control or to a tapped one, and Return runs the action of the focused one", () => {
    // The id is also the parameter of the action, so the calls of `scene.press` tell which control
    // had the focus when Return was pressed.
    const entry = (id: string, x: number, keys: Partial<UIDescriptor>): Object_UIElement =>
      createControl({
        type: "ui.Panel",
        id,
        frame: [x, 0, 50, 50],
        focusable: true,
        action: { name: "press", params: id },
        ...keys,
      });
    // `second` names no next control. The second Down key therefore leaves the focus where it is,
    // and Up still leads back to `first`.
    const first = entry("first", 0, { nextKeyObject: "second", initialFocus: true });
    const second = entry("second", 100, {});
    // Writes the key state straight into `Input` and lets one frame read it, so each call stands
    // for one key press.
    const press = (key: number): void => {
      Input.keys[key] = 2;
      Input.keyUp = true;
      runFrame();
    };
    runFrame();
    const focused = (): boolean[] => [first.ui.focused, second.ui.focused];
    press(Input.KEY_DOWN);
    expect(focused()).toEqual([false, true]);
    press(Input.KEY_DOWN);
    press(Input.KEY_RETURN);
    press(Input.KEY_UP);
    press(Input.KEY_RETURN);
    expect(focused()).toEqual([true, false]);
    expect(scene.press.mock.calls.map(([, params]) => params)).toEqual(["second", "first"]);
    // The point (110, 10) lies inside `second`, which covers x from 100 to 150. The tap must take
    // the focus away from `first`.
    tap(110, 10);
    expect(focused()).toEqual([false, true]);
  });
});

describe("dragging", () => {
  // The area is 100 long and has 5 steps, so a step is 20 pixels. Pointer position 55 gives step 2
  // at 40, and 99 gives step 4 at 80. Position 300 is far outside and stays at the last step,
  // where the knob of 20 ends exactly at the edge of the area.
  it.each(["x", "y"] as const)("moves the control in steps along %s, within its area", (axis) => {
    const isHorizontal = axis === "x";
    const draggable = {
      rect: isHorizontal ? [0, 0, 100, 20] : [0, 0, 20, 100],
      steps: 5,
      axisX: isHorizontal,
      axisY: !isHorizontal,
    };
    const controls = [{ type: "ui.Panel", frame: [0, 0, 20, 20], draggable }];
    const slider = createControl({ type: "ui.FreeLayout", frame: [300, 200, 100, 100], controls });
    const knob = slider.controls![0]!;
    // Converts a position along the area to screen coordinates. The layout starts at (300, 200),
    // while `dstRect` of the knob is relative to the layout. The 10 on the other axis keeps the
    // pointer in the middle of the 20 pixels of the area's thickness.
    const pointAt = (position: number): [number, number] =>
      isHorizontal ? [300 + position, 210] : [310, 200 + position];
    const emitted: string[] = [];
    for (const name of ["dragStart", "drag", "dragEnd"]) knob.events.on(name, () => emitted.push(name));
    // Grips the knob, which covers 0 to 20 at the start. The four moves that follow belong to the
    // same drag.
    holdPointer(...pointAt(10));
    const positions = [55, 5, 99, 300].map((position) => {
      holdPointer(...pointAt(position));
      return [knob.dstRect[axis], knob.draggable?.step];
    });
    expect(positions).toEqual([
      [40, 2],
      [0, 0],
      [80, 4],
      [80, 4],
    ]);
    releasePointer();
    // There is one "drag" for each of the four moves, although the last one leaves the knob at 80.
    // Listeners must therefore expect events without a change of the step.
    expect(emitted).toEqual(["dragStart", "drag", "drag", "drag", "drag", "dragEnd"]);
    // A step set by code moves the control in the next frame: step 1 of 20 pixels puts it at 20.
    knob.draggable!.step = 1;
    runFrame();
    expect(knob.dstRect[axis]).toBe(20);
    emitted.length = 0;
    // The knob now covers 20 to 40, so this tap hits the area beside it. The knob still jumps to
    // step 3 at 60, and the tap emits the events of a complete drag.
    tap(...pointAt(70));
    runFrame();
    expect([knob.dstRect[axis], emitted]).toEqual([60, ["dragStart", "drag", "dragEnd"]]);
    emitted.length = 0;
    // The knob is at 60 after the tap, so 70 grips it and 30 drags it.
    for (const position of [70, 30]) holdPointer(...pointAt(position));
    // Without a release, as when a second finger goes down
    Input.Mouse.buttons[Input.Mouse.LEFT] = 0;
    runFrame();
    expect(emitted).toEqual(["dragStart", "drag", "dragEnd"]);
  });

  // The tap at 70 misses the knob but lies in its drag area, and also on the panel behind it.
  it("can be added to a finished control, and does nothing while the control is disabled", () => {
    createControl({ type: "ui.Panel", frame: [0, 0, 100, 20], action: { name: "press" } });
    const knob = createControl({ type: "ui.Panel", frame: [0, 0, 20, 20], focusable: true, zIndex: 1 });
    // The descriptor had no `draggable`, so the field is filled in by hand, with a real `Rect`
    // instead of an array of numbers. It is set before the component is added, so that the
    // component finds its settings.
    knob.draggable = { rect: new Rect(0, 0, 100, 20), axisY: false, step: 0 };
    knob.addComponent(new Component_Draggable());
    knob.needsUpdate = true;
    runFrame();
    const seen = [false, true].map((enabled) => {
      knob.ui.enabled = enabled;
      tap(70, 10);
      return [knob.dstRect.x, knob.ui.focused];
    });
    // While disabled, the knob neither moves nor takes the focus. Once enabled it moves to 60,
    // which puts the middle of its 20 pixels under the pointer at 70.
    expect(seen).toEqual([
      [0, false],
      [60, true],
    ]);
    // The panel behind the drag area must not react to either tap, not even to the one made while
    // the knob was disabled.
    expect(scene.press).not.toHaveBeenCalled();
  });
});

it("a listener that a host page registers for a control is removed with the control", () => {
  const control = createControl({ type: "ui.Panel" });
  const onRelease = vi.fn();
  // The last argument makes the control the owner of the listener. Disposing of the owner must
  // remove the listener, so the second tap is no longer counted.
  GlobalEventManager.on("mouseUp", onRelease, null, control);
  tap(10, 10);
  control.dispose();
  tap(10, 10);
  expect(onRelease).toHaveBeenCalledOnce();
});

describe("animations", () => {
  // The animations belong to the child, but `appear` is called on the layout around it. The
  // callback of the layout must therefore wait for the animations of its children.
  it("play their steps in order and call back at the end", () => {
    const animations: UIAnimationRecord[] = [
      {
        event: "onInitialize",
        flow: [
          { type: "zoomTo", zoom: [0, 0], duration: 0, wait: true },
          { wait: 30 },
          { type: "zoomTo", zoom: [100, 100], duration: 120, wait: true },
        ],
      },
    ];
    const red = new Color(255, 0, 0);
    addTestPicture("Graphics/Pictures/red", 48, 48, [red]);
    const dialog = { type: "ui.Frame", frame: [0, 0, 50, 50], image: "red", animations };
    const control = createControl({ type: "ui.FreeLayout", controls: [dialog] });
    const [panel] = control.controls as Object_UIElement[];
    let frames = 0;
    let hasEnded = false;
    control.ui.appear(() => {
      hasEnded = true;
    });
    const zooms: number[] = [];
    // The limit of 500 frames lets the test fail instead of running forever if the callback is
    // never called.
    while (!hasEnded && frames < 500) {
      runFrame();
      frames++;
      zooms.push(panel.zoom.x);
      // The control must not flash up before its entrance.
      if (frames === 1) expect(drawnBounds(red)).toBeNull();
    }
    // The steps last 0 + 30 + 120 = 150 frames. The exact total also fixes the four frames that
    // pass around them, so a change in how steps follow each other shows up here.
    expect(frames).toBe(154);
    // At index 31 the pause has only just passed and the zoom is still 0. By index 40 the last
    // step has begun to enlarge the panel.
    expect([zooms[0], zooms[31], zooms.at(-1)]).toEqual([0, 0, 1]);
    expect(zooms[40]).toBeGreaterThan(0);
  });

  // The entrance takes 10 frames and the exit 50. `disappear` is called after a single frame, so a
  // callback that came with the end of the entrance would arrive long before frame 50.
  it("call back only after the exit has ended, although the entrance was still running", () => {
    const animations: UIAnimationRecord[] = [
      { event: "onInitialize", flow: [{ wait: 10 }] },
      { event: "onTerminate", flow: [{ wait: 50 }] },
    ];
    const controls = [{ type: "ui.Panel", animations }];
    const control = createControl({ type: "ui.FreeLayout", animations, controls });
    // Counts starts minus finishes. It must return to 0 even though an entrance was interrupted,
    // or code that blocks between the two events would stay blocked.
    let blocks = 0;
    GlobalEventManager.on("uiAnimationStart", () => blocks++);
    GlobalEventManager.on("uiAnimationFinish", () => blocks--);
    for (const { ui } of [control, control.controls![0]!]) ui.appear();
    runFrame();
    let frames = 0;
    let hasEnded = false;
    control.ui.disappear(() => {
      hasEnded = true;
    });
    for (; !hasEnded && frames < 500; frames++) runFrame();
    expect(frames).toBeGreaterThanOrEqual(50);
    expect(blocks).toBe(0);
  });

  // No frame runs here, so the callback must come within the call of `disappear` itself. The two
  // global events are still emitted as a pair, both before the callback.
  it("call back at once in a tree that has none", () => {
    const control = createControl({ type: "ui.FreeLayout", controls: [{ type: "ui.Panel" }] });
    const emitted: string[] = [];
    for (const name of ["uiAnimationStart", "uiAnimationFinish"] as const)
      GlobalEventManager.on(name, () => emitted.push(name));
    control.ui.disappear(() => emitted.push("done"));
    expect(emitted).toEqual(["uiAnimationStart", "uiAnimationFinish", "done"]);
  });

  it("show a hidden control, and repeat their steps and pauses while their event fires", () => {
    const setOpacity = (value: number) => ({ type: "changeTo", field: "o.opacity", value, duration: 0 });
    const flow = [setOpacity(100), { wait: 1 }, setOpacity(200), { wait: 2 }];
    const animations = [{ event: "onAlways", flow }];
    const control = createControl({ type: "ui.Panel", visible: false, animations });
    const opacities = Array.from({ length: 9 }, () => {
      runFrame();
      return control.opacity;
    });
    expect(control.visible).toBe(true);
    // A pause of n frames keeps the value for n + 1 frames: 100 is seen twice and 200 three times,
    // then the flow starts again. The first recorded frame already shows 200.
    expect(opacities).toEqual([200, 200, 200, 100, 100, 200, 200, 200, 100]);
  });

  it("can let the control appear", () => {
    // "onAlways" keeps firing, so without `repeat: false` the step would start again after its 10
    // frames and the shift would not stay at 0.
    const appear = { type: "appear", animation: { type: 0, movement: 0 }, duration: 10, repeat: false };
    const control = createControl({
      type: "ui.Panel",
      frame: [100, 50, 50, 50],
      animations: [{ event: "onAlways", flow: [appear] }],
    } as UIDescriptor);
    const shifts = Array.from({ length: 12 }, () => {
      runFrame();
      // The entrance moves the control through `offset`, so the shift is measured there and not in
      // `dstRect`.
      return Math.hypot(control.offset.x, control.offset.y);
    });
    expect(shifts[0]).toBeGreaterThan(50);
    expect(shifts.at(-1)).toBe(0);
  });

  // The control starts at (100, 50). "moveTo" takes the position as it is, while "moveBy" adds it:
  // 100 + 30 = 130 and 50 + 40 = 90. Zoom is given in percent and stored as a factor, so 200
  // becomes 2.
  it.each<[AnimationStep, object]>([
    [{ type: "moveTo", position: [30, 40] }, { dstRect: { x: 30, y: 40 } }],
    [{ type: "moveBy", position: [30, 40] }, { dstRect: { x: 130, y: 90 } }],
    [{ type: "zoomTo", zoom: [50, 200] }, { zoom: { x: 0.5, y: 2 } }],
    [{ type: "rotateTo", angle: 30 }, { angle: 30 }],
    [{ type: "blendTo", opacity: 50 }, { opacity: 50 }],
    [{ type: "colorTo", color: [1, 2, 3, 4] }, { color: { red: 1, green: 2, blue: 3, alpha: 4 } }],
    [{ type: "tintTo", tone: [1, 2, 3, 4] }, { tone: { red: 1, green: 2, blue: 3, grey: 4 } }],
  ])("change a control gradually: %j", (step, expected) => {
    // Running once matters most for "moveBy", which starts from the current position and would
    // otherwise move the control further on every run.
    const animations = [{ event: "onAlways", flow: [{ ...step, duration: 4, repeat: false }] }];
    const control = createControl({ type: "ui.Panel", frame: [100, 50, 50, 50], animations });
    runFrame();
    // After one of the 4 frames the target must not be reached yet, which tells a gradual change
    // from a sudden one.
    expect(control).not.toMatchObject(expected);
    for (let frame = 0; frame < 5; frame++) runFrame();
    expect(control).toMatchObject(expected);
  });

  // Leaving the control resets the animation, which sets the opacity to `reset` and lets the step
  // run again despite `repeat: false`. The pointer is inside at x = 10 and outside at x = 100.
  it("restart each time the pointer enters the control", () => {
    const step = { type: "changeTo", field: "o.opacity", value: 100, reset: 255, duration: 0 };
    const flow = [{ ...step, repeat: false }];
    const control = createControl({
      type: "ui.Panel",
      frame: [0, 0, 50, 50],
      animations: [{ event: "onMouseHover", flow }],
    });
    const opacities = [10, 100, 10, 100].map((x) => {
      Object.assign(Input.Mouse, { x, y: 10 });
      runFrame();
      // Gives false instead of a number if the control is hidden, so the comparison also proves
      // that it stays visible.
      return control.visible && control.opacity;
    });
    expect(opacities).toEqual([100, 255, 100, 255]);
  });
});

describe("a text", () => {
  const buildText = (keys: Partial<UIDescriptor>): Object_Text =>
    createControl({ type: "ui.Text", ...keys }) as unknown as Object_Text;

  it("is redrawn only after a change of its text, font or size", () => {
    const label = buildText({
      text: "7",
      format: "%03d",
      sizeToFit: true,
      updateBehavior: "continuous",
    });
    // The spy starts after the label was built, so its first drawing is not counted.
    const draw = vi.spyOn(label.textRenderer, "drawText");
    const { width } = label.dstRect;
    const drawnWidth = (): number => drawnBounds(Color.WHITE)![2]!;
    const oldDrawnWidth = drawnWidth();
    expect(label.behavior.shownText).toBe("007");
    runFrame();
    runFrame();
    expect(draw).toHaveBeenCalledTimes(0);
    label.text = "12345";
    runFrame();
    expect(label.dstRect.width).toBeGreaterThan(width);
    expect(drawnWidth()).toBeGreaterThan(oldDrawnWidth);
    label.font.size = 50;
    runFrame();
    // Both changes fall into one frame and must cause a single drawing. With the new text and the
    // new font size that makes three, and the extra frame at the end adds none.
    label.sizeToFit = false;
    label.dstRect.height = 200;
    runFrame();
    runFrame();
    expect(draw.mock.calls.map((call) => call[4])).toEqual(["12345", "12345", "12345"]);
    expect(label.bitmap?.height).toBe(200);
  });

  it("in a layout shows the colour of its view state at once", () => {
    const text = { type: "ui.Text", style: "selectableText", text: "Log" };
    const [label] = createControl({ type: "ui.FreeLayout", controls: [text] })
      .controls as unknown as Object_Text[];
    // Lets the label finish its first drawings, so that those made before the selection are not
    // recorded.
    for (let frame = 0; frame < 5; frame++) runFrame();
    const drawnColors: string[] = [];
    // Needs a normal function, because `this` is the canvas context whose fill colour is noted.
    // One entry in the list means that the text was not drawn in its old colour first.
    vi.spyOn(CanvasRenderingContext2D.prototype, "fillText").mockImplementation(function (
      this: CanvasRenderingContext2D,
    ) {
      drawnColors.push(String(this.fillStyle));
    });
    label!.ui.selected = true;
    runFrame();
    expect(drawnColors).toEqual(["#cdcdff"]);
  });

  it("of a host page may have no font, and its bitmap can be cleared", () => {
    const label = buildText({ text: "", sizeToFit: true });
    Object.assign(label, { font: null, text: "I" });
    runFrame();
    const bitmap = label.bitmap!;
    // Looks at a pixel next to the centre of the bitmap. The text "I" is a single upright stroke,
    // so the pixel is set if the text has been written.
    const isWritten = () =>
      bitmap.isPixelSet(Math.floor(bitmap.width / 2) - 1, Math.floor(bitmap.height / 2));
    expect(isWritten()).toBe(true);
    bitmap.font = new Font("Courier", 9);
    // Empties the bitmap without writing the text again. The bitmap object stays the same, and its
    // font is set back to that of the label.
    label.behavior.refreshBitmap();
    expect([isWritten(), label.bitmap, bitmap.font]).toEqual([false, bitmap, label.font]);
  });

  it.each([
    ["keeps a fixed size", {}, [300, 40]],
    ["adapts to the fonts of the device", { sizeToFit: true }, [512, 60]],
  ])("with text codes is drawn in a loaded game and %s", (_, keys, size) => {
    const label = buildText({ text: "{B:ON}Halo", formatting: true, frame: [0, 0, 300, 40], ...keys });
    runFrame();
    const load = saveObject(label, [label.parent, label.ui.object.scene]);
    // Replaced after saving, so the loaded game measures the text differently, as on a device with
    // other fonts. A label with a fixed size must ignore this, while one with `sizeToFit` takes
    // the new height of 60 and a width based on the 500.
    vi.spyOn(Component_TextRenderer.prototype, "measureFormattedLines").mockReturnValue({
      width: 500,
      height: 60,
    });
    const { bitmap, dstRect } = load();
    expect([dstRect.width, dstRect.height]).toEqual(size);
    // Searches the start of the row at y = 20 for a set pixel, which shows that the text was drawn
    // again after loading.
    expect(Array.from({ length: 40 }, (_, x) => bitmap!.isPixelSet(x, 20))).toContain(true);
  });

  it("that adapts its size leaves space for its padding", () => {
    const [tight, padded] = [
      [0, 0, 0, 0],
      [1, 2, 30, 40],
    ].map((textPadding) => buildText({ text: "Halo", sizeToFit: true, textPadding }).dstRect);
    // The padding is added on both sides: 1 + 30 = 31 in width and 2 + 40 = 42 in height.
    expect([padded!.width - tight!.width, padded!.height - tight!.height]).toEqual([31, 42]);
  });

  it("can adapt only its height to the text", () => {
    const sizeToFit = { horizontal: false, vertical: true };
    const keys = { frame: [0, 0, 300, 1], sizeToFit, formatting: true, wordWrap: true };
    const label = buildText({ text: "Halo", ...keys } as Partial<UIDescriptor>);
    // The height of a single line, which replaced the 1 from the frame. The long text must later
    // be exactly `lineCount` times as high, at an unchanged width of 300.
    const { height } = label.dstRect;
    label.text = "Halo, apa kabar? ".repeat(10);
    runFrame();
    const lineCount = label.behavior.renderedLines!.length;
    expect(lineCount).toBeGreaterThan(2);
    expect(label.dstRect).toMatchObject({ width: 300, height: lineCount * height });
  });

  it("changes with the language", () => {
    const label = buildText({ text: "", sizeToFit: true });
    label.text = { lcId: "greeting", defaultText: "Hello" };
    runFrame();
    expect(label.behavior.shownText).toBe("Hello");
    // Stands for a change of language. The label itself is not touched, so it has to notice the
    // new translation on its own in the next frame.
    vi.spyOn(LanguageManager, "string").mockReturnValue("Halo");
    runFrame();
    expect(label.behavior.shownText).toBe("Halo");
  });
});

describe("typing with buttons", () => {
  // The id of the component becomes the name of the field that holds it, so the tests reach it as
  // `box.input`. The template is built once for each character.
  const buildBox = (type: string, id: string, params: object): Object_UIElement =>
    createControl({
      type: "ui.FreeLayout",
      components: [{ type, id, params }],
      dataField: 4,
      template: { type: "ui.FreeLayout", controls: [{ type: "ui.Panel" }, { type: "ui.Text", text: "" }] },
    });
  // Reads the second control of each character's box, which is the text in the template.
  const shown = ({ controls }: Object_UIElement): string =>
    controls!.map((box) => (box!.controls![1] as unknown as Object_Text).text).join("");

  // A key typed into a full box replaces the last character: 1205 and then 6 gives 1206. Empty
  // places show 0 for numbers and a space for letters, and removing from an empty box changes
  // nothing.
  it.each([
    ["Component_NumberInput", { digits: 4 }, ["0", "1", "2", "0"], "0120"],
    ["Component_NumberInput", { digits: 4 }, ["1", "2", "0", "5", "6"], "1206"],
    ["Component_NumberInput", { digits: 4 }, ["1", "<", "<"], "0000"],
    ["Component_TextInput", { letters: 4 }, ["A", "b"], "Ab  "],
    ["Component_TextInput", { letters: 4 }, ["A", "b", "c", "d", "e", "<"], "Abc "],
  ])("%s %j: %j shows %s", (type, params, keys, result) => {
    const box = buildBox(type, "input", params) as Object_UIElement & {
      input: Record<string, (sender: object, params: object) => void>;
    };
    const kind = type === "Component_NumberInput" ? "Number" : "Letter";
    for (const key of keys) {
      if (key === "<") box.input[`action_remove${kind}`](box, {});
      else box.input[`action_add${kind}`](box, { number: Number(key), letter: key });
    }
    expect(shown(box)).toBe(result);
  });
});

describe("clipping", () => {
  // On the screen the outer layout covers x 10 to 110 and the inner one 60 to 160, so they share
  // 60 to 110, a width of 50. The panel has no `clipRect` key of its own and takes over this area.
  it("limits controls to the area that all clipping ancestors share", () => {
    const inner: UIDescriptor = {
      type: "ui.FreeLayout",
      frame: [50, 0, 100, 50],
      clipRect: true,
      controls: [{ type: "ui.Panel" }],
    };
    const outer = createControl({
      type: "ui.FreeLayout",
      frame: [10, 20, 100, 90],
      clipRect: true,
      controls: [inner],
    });
    runFrame();
    const panel = outer.controls![0]!.controls![0]!;
    expect(panel.clipRect).toEqual(new Rect(60, 20, 50, 50));
    // Moves the outer layout 10 pixels to the left, which moves the shared area from 60 to 50.
    outer.dstRect.x = 0;
    runFrame();
    runFrame();
    expect(panel.clipRect?.x).toBe(50);
  });
});

// The layout starts at (100, 50), so the control covers 150 to 230 and 90 to 150. Padding moves
// its corner to (151, 92). With the anchor in the middle of the right edge, a "ui.Image" zoomed to
// 40 by 120 keeps its right edge at 230 and its middle at y = 120, which gives (190, 60).
it.each<[string, padded: number[], zoomed: number[]]>([
  ["ui.Image", [151, 92, 73, 53], [190, 60, 40, 120]],
  ["ui.Frame", [151, 92, 76, 54], [190, 60, 40, 120]],
  ["ui.ThreePartImage", [151, 92, 76, 54], [190, 60, 80, 60]],
])(
  "a %s is drawn without its padding, zoomed around its anchor, and only inside its layout",
  (type, padded, zoomed) => {
    const red = new Color(255, 0, 0);
    addTestPicture("Graphics/Pictures/red", 48, 48, [red]);
    // A black background over the whole screen, below the tested control, so that the red pixels
    // found belong to that control alone.
    createControl({ type: "ui.Panel", frame: [0, 0, 1280, 720], color: [0, 0, 0], zIndex: 1 });
    const drawIn = (width: number, height: number, keys: Partial<UIDescriptor>): number[] | null => {
      const controls = [{ type, frame: [50, 40, 80, 60], image: "red", fixedSize: true, zIndex: 2, ...keys }];
      const layout = { type: "ui.FreeLayout", frame: [100, 50, width, height], clipRect: true, controls };
      const control = createControl(layout as UIDescriptor);
      runFrame();
      const bounds = drawnBounds(red);
      // Must go before the next call, or its red pixels would count in the next measurement.
      control.dispose();
      return bounds;
    };
    expect(drawIn(400, 300, { padding: [1, 2, 3, 4] })).toEqual(padded);
    expect(drawIn(400, 300, { anchor: [1, 0.5], zoom: [50, 200] })).toEqual(zoomed);
    // The layout now ends at x = 170 and y = 115, which leaves 20 by 25 pixels of the control.
    expect(drawIn(70, 65, {})).toEqual([150, 90, 20, 25]);
    expect(drawIn(400, 300, { visible: false })).toBeNull();
  },
);
