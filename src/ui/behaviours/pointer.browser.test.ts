/*
 * Checks how presses, releases and pointer moves reach controls, hotspots, image maps and global
 * listeners. A typical test creates controls, runs a frame so that they are laid out, simulates
 * the pointer through helpers or by writing to the shared mouse state, and then compares what was
 * recorded. Button actions end in one mock on the scene, whose calls give the order of the pressed
 * buttons. Cases in which a release and a new press share a frame set the mouse flags by hand,
 * because the helpers simulate one step at a time.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import {
  createControl,
  holdPointer,
  openTestInterface,
  releasePointer,
  runFrame,
  settleLayout,
  tap,
  testScene,
} from "../../../tests/testInterface";
import { saveObject } from "../../../tests/testSaving";
import { addTestPicture } from "../../../tests/testScreen";
import type { Press } from "../../components/Press";
import { Color } from "../../engine/platform/Color";
import { gs } from "../../namespaces";
import { formula } from "../../runtime/Formula";
import { AudioManager, GlobalEventManager, Graphics, Input, RecordManager } from "../../services";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_ImageMap } from "../framework/Object_ImageMap";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { Style } from "../framework/Style";
import type { Component_HotspotBehavior } from "./Component_HotspotBehavior";
import { Component_InputHandler } from "./Component_InputHandler";
import { Component_UIBehavior } from "./Component_UIBehavior";

/**
 * Actions named "press" call this method, so it serves as the common record of all buttons.
 */
const scene = { press: vi.fn() };

beforeEach(() => {
  // A reset also removes implementations that a test has installed, such as one that disposes a
  // control. Clearing just the calls would let them run in the next test.
  scene.press.mockReset();
  openTestInterface(scene);
});

/** Names of the pressed buttons, in order. */
const pressed = (): unknown[] => scene.press.mock.calls.map(([, params]) => params);

/**
 * The name travels as the parameter of the action, which is what the list of pressed buttons
 * shows. Keys passed by a test replace whole entries, so a custom action has to supply its own
 * parameter.
 */
const button = (name: string, frame: number[], keys: Partial<UIDescriptor> = {}): UIDescriptor => ({
  type: "ui.Panel",
  frame,
  action: { name: "press", params: name },
  ...keys,
});

describe("a tap", () => {
  it("reaches only the topmost control under it", () => {
    createControl(button("below", [0, 0, 100, 100], { zIndex: 1 }));
    createControl(button("above", [50, 0, 100, 100], { zIndex: 2 }));
    runFrame();
    // The controls overlap from x = 50 to 100. The tap at 60 lies in both and goes to the higher
    // zIndex, the one at 10 lies only in the lower control, and the one at 200 lies in neither.
    tap(60, 10);
    tap(10, 10);
    tap(200, 10);
    expect(pressed()).toEqual(["above", "below"]);
  });

  it("is also handled if the next tap begins in the same frame", () => {
    createControl(button("here", [0, 0, 100, 100]));
    createControl(button("there", [200, 0, 100, 100]));
    runFrame();
    holdPointer(10, 10);
    // Puts the release of the first tap and the start of the second into one frame. By then the
    // pointer is already at 210, so the first tap has to be matched with the place where it began,
    // not with the current position.
    Object.assign(Input.Mouse, { buttonUp: true, pressedAt: { x: 210, y: 10 } });
    holdPointer(210, 10);
    // The start of the second tap belongs to the previous frame only. If it stayed set, the
    // release would look like yet another press.
    Input.Mouse.pressedAt = null;
    releasePointer();
    expect(pressed()).toEqual(["here", "there"]);
  });

  it("is handled once if another mouse button is pressed in the frame of the release", () => {
    createControl(button("here", [0, 0, 100, 100]));
    createControl(button("there", [200, 0, 100, 100]));
    runFrame();
    holdPointer(10, 10);
    const isUpAndOtherIsDown = { buttons: Uint8Array.of(0, 2, 0, 1), buttonUp: true, buttonDown: true };
    // As in the previous test, a release and a press position over the other button arrive
    // together. Here the press comes from a different mouse button, so it must neither start a
    // second tap nor move the first one to x = 210.
    Object.assign(Input.Mouse, { x: 210, pressedAt: { x: 210, y: 10 }, ...isUpAndOtherIsDown });
    runFrame();
    expect(pressed()).toEqual(["here"]);
  });

  it("does not reach controls beneath a modal panel that the previous tap opened in the same frame", () => {
    createControl(button("log", [0, 0, 100, 100]));
    createControl(button("settings", [200, 0, 100, 100]));
    runFrame();
    // The panel is created while the action of the first tap runs, which is before the second tap
    // of the same frame is handled. It covers both buttons, so the second tap has to notice a
    // control that did not exist when the frame began.
    scene.press.mockImplementationOnce(() =>
      createControl({ type: "ui.Panel", modal: true, frame: [0, 0, 400, 400], zIndex: 1 }),
    );
    holdPointer(10, 10);
    Object.assign(Input.Mouse, { buttonUp: true, pressedAt: { x: 210, y: 10 } });
    holdPointer(210, 10);
    Input.Mouse.pressedAt = null;
    releasePointer();
    expect(pressed()).toEqual(["log"]);
  });

  it("on a control that is removed before the release does nothing", () => {
    const row = createControl(button("row", [0, 0, 100, 100]));
    runFrame();
    holdPointer(10, 10);
    // The first tap ends and a second one begins on the same row. The frame that follows runs the
    // action once; that is the single "row" expected at the end. The second tap is still held when
    // the row is disposed, and its release adds nothing.
    Object.assign(Input.Mouse, { buttonUp: true, pressedAt: { x: 10, y: 10 } });
    holdPointer(10, 10);
    row.dispose();
    Input.Mouse.pressedAt = null;
    releasePointer();
    expect(pressed()).toEqual(["row"]);
  });

  it("that began before an animation blocked the input does nothing, and the next tap works", () => {
    createControl(button("here", [0, 0, 100, 100]));
    createControl(button("there", [200, 0, 100, 100]));
    runFrame();
    holdPointer(10, 10);
    // The block starts between press and release. The tap is dropped for good instead of being
    // handled once the animation has finished, and no trace of it may spoil the next tap.
    GlobalEventManager.emit("uiAnimationStart");
    holdPointer(10, 10);
    releasePointer();
    GlobalEventManager.emit("uiAnimationFinish");
    tap(210, 10);
    expect(pressed()).toEqual(["there"]);
  });

  it("reaches a control that was built one frame earlier", () => {
    // This panel covers the screen and stops everything beneath it. The new button can be reached
    // only if its higher zIndex counts after a single frame.
    createControl({ type: "ui.Panel", modal: true, frame: [0, 0, 1280, 720], zIndex: 10 });
    runFrame();
    tap(1, 1);
    createControl(button("new", [0, 0, 100, 100], { zIndex: 20 }));
    runFrame();
    tap(10, 10);
    tap(10, 10);
    expect(pressed()).toEqual(["new", "new"]);
  });

  it("reaches a message that appears before the release, but not a new button", () => {
    const onTap = vi.fn();
    holdPointer(10, 10);
    createControl(button("new", [0, 0, 100, 100]));
    // A message accepts taps on the whole screen, so it requests them without an area.
    GlobalEventManager.on("press", ({ press }) => press.want(testScene, { onTap }));
    releasePointer();
    expect([pressed(), onTap.mock.calls.length]).toEqual([[], 1]);
  });

  it("on a disabled control does nothing and does not reach the control beneath", () => {
    createControl(button("below", [0, 0, 100, 100], { zIndex: 1 }));
    const above = createControl(button("above", [0, 0, 100, 100], { zIndex: 2, enabled: false }));
    runFrame();
    tap(10, 10);
    // Shows that the first tap was swallowed by the disabled control: as soon as it is hidden, the
    // same point reaches the button beneath, which gives the single entry.
    above.visible = false;
    tap(10, 10);
    expect(pressed()).toEqual(["below"]);
  });

  it("next to a modal panel does not reach controls beneath it, and neither does other input", () => {
    const emitted: string[] = [];
    // The list also serves as the expected result, so its order matters: it is the order in which
    // the events are emitted.
    const events = ["mouseMoved", "mouseDown", "keyDown", "keyUp", "mouseWheel"] as const;
    for (const name of events) GlobalEventManager.on(name, () => emitted.push(name));
    createControl(button("below", [0, 0, 100, 100], { zIndex: 1 }));
    const panel = createControl({ type: "ui.Panel", modal: true, frame: [500, 500, 10, 10], zIndex: 2 });
    const act = (): void => {
      runFrame();
      // These flags are set after the first frame, so that they are still pending when the tap
      // runs its own frames.
      Object.assign(Input, { keyDown: true, keyUp: true });
      Input.Mouse.wheelChanged = true;
      tap(10, 10);
    };
    act();
    expect([pressed(), emitted]).toEqual([[], []]);
    // The panel measures only 10 by 10 pixels and lies far from the tap, yet it blocked all input.
    // Hiding it is enough to lift the block.
    panel.visible = false;
    act();
    expect([pressed(), emitted]).toEqual([["below"], events]);
  });

  it.each([
    ["a modal panel", { type: "ui.Panel", modal: true, zIndex: 1 }],
    ["a button that it closes", button("Yes", [0, 0, 100, 100], { zIndex: 1 })],
  ])("on %s does not emit its release to objects beneath", (_, descriptor) => {
    const onRelease = vi.fn();
    // Passing a panel as the last argument ties the listener to that object, which lies beneath
    // the tapped control.
    GlobalEventManager.on("mouseUp", onRelease, null, createControl({ type: "ui.Panel" }));
    const control = createControl(descriptor);
    // Closes the button while its own tap is being handled. The release must still count as used,
    // although the control that took it is gone.
    scene.press.mockImplementation(() => control.dispose());
    runFrame();
    tap(10, 10);
    // With the control gone in both cases, the second tap is free. It accounts for the one
    // expected call.
    control.dispose();
    tap(10, 10);
    expect(onRelease).toHaveBeenCalledOnce();
  });

  it("on a modal panel can end a wait for input, unless the panel appeared during the wait", () => {
    // Copies the number of the current frame, which stands for a wait that begins before the panel
    // exists. The frame run next makes sure that the panel appears later than that.
    const { frameCount } = Graphics;
    runFrame();
    createControl({ type: "ui.Panel", modal: true });
    runFrame();
    const endsWait: (boolean | undefined)[] = [];
    const onRelease = ({ press }: { press?: Press | null }): void => {
      // The same release is judged for two waits. For the one that began before the panel appeared
      // it is not free; for one that begins in the current frame, with the panel already there, it
      // is.
      endsWait.push(press?.isFreeFor(frameCount), press?.isFreeFor(Graphics.frameCount));
    };
    GlobalEventManager.on("mouseUp", onRelease, null, null, 1);
    tap(10, 10);
    expect(endsWait).toEqual([false, true]);
  });

  it("does not reach the hidden part of a scroll view", () => {
    const rows = [0, 1, 2, 3].map((row) => button(`row ${row}`, [0, 0, 100, 60]));
    createControl({
      type: "ui.FreeLayout",
      frame: [10, 10, 100, 100],
      clipRect: true,
      controls: [
        { type: "ui.StackLayout", frame: [0, 0, "100%", "100%"], orientation: "vertical", controls: rows },
      ],
    });
    runFrame();
    // Row 1 covers y = 70 to 130 on the screen, but the view ends at 110. Both taps lie within the
    // row, and only the one at 100 lies in its visible part.
    tap(20, 100);
    tap(20, 120);
    expect(pressed()).toEqual(["row 1"]);
  });

  it.each([
    ["a finger", true, ["left", "left", "right", "ground"]],
    ["a mouse", false, ["left", "ground", "ground", "ground"]],
  ])("with %s presses a small control on a large one if it is within reach", (_, isFinger, expected) => {
    Input.Mouse.isFinger = isFinger;
    createControl(button("ground", [0, 0, 400, 200], { zIndex: 1 }));
    createControl(button("left", [100, 100, 20, 20], { zIndex: 2 }));
    createControl(button("right", [150, 100, 20, 20], { zIndex: 2 }));
    runFrame();
    // The small controls cover x = 100 to 120 and 150 to 170. 134 is 14 pixels from the left one
    // and 16 from the right one, 136 the other way round, so a finger picks the nearer one. 200 is
    // 30 pixels away and falls through to the ground. A mouse has to hit exactly.
    for (const x of [110, 134, 136, 200]) tap(x, 110);
    expect(pressed()).toEqual(expected);
  });

  it("with a finger presses the control under it, not a small one next to it", () => {
    Input.Mouse.isFinger = true;
    createControl(button("large", [0, 0, 200, 200], { zIndex: 1 }));
    createControl(button("small", [200, 0, 20, 20], { zIndex: 2 }));
    runFrame();
    // 198 is just 2 pixels from the small control but inside the large one, and a direct hit wins.
    // 230 hits nothing directly and is 10 pixels from the small control, so that one is pressed.
    tap(198, 10);
    tap(230, 10);
    expect(pressed()).toEqual(["large", "small"]);
  });

  it.each<[string, Partial<UIDescriptor>, string[]]>([
    ["without actions", {}, []],
    ["with an action, which runs once", { action: { name: "press", params: "here" } }, ["here"]],
  ])("starts the animation of a style on a control %s", (_, keys, actions) => {
    const flow = [{ type: "changeTo", field: "o.opacity", value: 100, reset: 255, duration: 0 }];
    const style = new Style({ animations: [{ event: "onMouseClick", clear: false, flow }] });
    const control = createControl({ type: "ui.Panel", frame: [0, 0, 100, 100], ...keys });
    style.apply(control);
    runFrame();
    tap(10, 10);
    // The animation has a duration of 0 but is still given frames to run before the opacity is
    // read.
    settleLayout();
    expect([control.opacity, pressed()]).toEqual([100, actions]);
  });

  it("runs a formula with a tap event, even on a control without actions", () => {
    const emitted: string[] = [];
    const record = formula(() => emitted.push("tapped"), null, "onAccept");
    createControl({ type: "ui.Panel", frame: [0, 0, 100, 100], formulas: [record] });
    runFrame();
    // This tap misses the control. The single entry thus also proves that the formula runs neither
    // for taps elsewhere nor in the frames before.
    tap(200, 10);
    tap(10, 10);
    expect(emitted).toEqual(["tapped"]);
  });

  // The rest parameter turns the empty row into an empty list of events, and such an action also
  // runs on a tap.
  it.each([["onAlways"], ["onMouseHover"], []])("runs an action with the event %s", (...events) => {
    createControl(button("here", [0, 0, 100, 100], { action: { name: "press", events, params: "here" } }));
    // Frames without a tap must not run the action, not even with "onAlways".
    for (let frame = 0; frame < 3; frame++) runFrame();
    expect(pressed()).toEqual([]);
    tap(10, 10);
    tap(200, 10);
    expect(pressed()).toEqual(["here"]);
    Input.Mouse.isFinger = true;
    // The control ends at x = 100, so a finger at 110 still reaches it, whereas a mouse would have
    // to be inside.
    tap(110, 10);
    expect(pressed()).toEqual(["here", "here"]);
  });

  it("checks the conditions of an action after the previous actions have run", () => {
    let slot = 0;
    // Compares 1 with 2, so the first action is skipped when the tap starts. The second action
    // raises the slot to 1 and makes the condition true, which must not bring the skipped action
    // back.
    const isFirst = { field: 1, equalTo: 2 };
    scene.press.mockImplementation(() => {
      slot++;
      isFirst.field = 2;
    });
    createControl({
      type: "ui.Panel",
      actions: [
        { name: "press", condition: isFirst },
        { name: "press" },
        { name: "press", event: "onCancel" },
        { name: "toString" },
      ],
    });
    runFrame();
    tap(10, 10);
    expect(slot).toBe(1);
  });
});

describe("an action with a wait", () => {
  it("delays the other actions of the tap, whose conditions are checked afterwards", () => {
    createControl({
      type: "ui.Panel",
      frame: [0, 0, 100, 100],
      actions: [
        { name: "press", params: "first" },
        { name: "press", params: "second", wait: 2 },
        { name: "press", params: "by the right button", event: "onCancel" },
        { name: "press", params: "never", condition: { field: 1, equalTo: 2 } },
        { name: "press", params: "last" },
      ],
    });
    runFrame();
    tap(10, 10);
    // The action that carries the wait runs at once; the wait applies to what follows it. After
    // it, the one for "onCancel" does not belong to this tap, and the one comparing 1 with 2 fails
    // its condition, which leaves "last".
    expect(pressed()).toEqual(["first", "second"]);
    settleLayout();
    expect(pressed()).toEqual(["first", "second", "last"]);
  });
});

it("a tap plays the sound of the action, or of the new state of a hotspot", () => {
  const play = vi.spyOn(AudioManager, "playSound").mockReturnValue(null);
  const sound = (name: string) => ({ name });
  // The button below has no sound of its own, so it falls back to this one from the system record.
  Object.assign(RecordManager, { system: { menuSelectSound: sound("select") } });
  const frames = [0, 100, 200].map((x) => [x, 0, 50, 50]);
  createControl({ type: "ui.Button", frame: frames[0], params: { text: "Log", action: { name: "press" } } });
  const hotspot = { type: "ui.ImageButton", fixedSize: true, sound: sound("click") };
  createControl({ ...hotspot, frame: frames[1] });
  // This hotspot also inherits the "click" sound, but its pair of sounds takes precedence: the
  // first for switching on, the second for switching off. An entry may be a formula, which is
  // evaluated before the sound is played.
  createControl({
    ...hotspot,
    frame: frames[2],
    selectable: true,
    sounds: [formula(() => sound("on")), sound("off")],
  });
  runFrame();
  // The third control is tapped twice to pass through both states. The last tap hits nothing and
  // must stay silent, so five taps give four sounds.
  for (const x of [10, 110, 210, 210, 400]) tap(x, 10);
  expect(play.mock.calls).toEqual(["select", "click", "on", "off"].map((name) => [sound(name)]));
});

it("a control under the pointer also highlights the controls in it, but not if it is disabled", () => {
  const frame = { type: "ui.Frame", style: "cgGalleryImageFrame" };
  const tile = { type: "ui.FreeLayout", style: "cgGalleryImage", frame: [0, 0, 100, 100], controls: [frame] };
  const control = createControl(tile);
  // Has the same style but no surrounding tile, so it must keep its normal image throughout.
  const frameOutside = createControl(frame);
  const images = [10, 200, 10].map((x, index) => {
    // The control is disabled only for the third position, which equals the first. The different
    // image therefore comes from the disabled state alone.
    control.enabled = index < 2;
    Object.assign(Input.Mouse, { x, y: 10 });
    runFrame();
    return control.controls![0]!.image;
  });
  expect(images).toEqual(["selection", "dropshadow", "dropshadow"]);
  expect(frameOutside.image).toBe("dropshadow");
});

it("a picture on the stage has view states like a control", () => {
  const picture = new gs.Object_Picture();
  const ui = new Component_UIBehavior();
  picture.addComponent(ui);
  picture.setup();
  // Only this state is set by hand; the other flags in the expected list are what the component
  // reports without any pointer input.
  ui.selected = true;
  expect(ui.viewData).toEqual([true, false, true, true, false]);
});

describe("selection", () => {
  const option = (group?: string): UIDescriptor => ({
    type: "ui.Image",
    style: "optionButton",
    fixedSize: true,
    selectable: true,
    group,
  });
  const selected = (controls: Object_UIElement[]): boolean[] => controls.map(({ ui }) => ui.selected);

  it.each(["ui.Image", "ui.ImageButton"])(
    "toggles a single %s once per tap, even if the finger moves",
    (type) => {
      const control = createControl({ ...option(), type });
      control.dstRect.set(0, 0, 50, 50);
      runFrame();
      // Three frames with the finger down and moving must not change the state. The toggle happens
      // on release, so a held finger cannot flip it once per frame.
      for (const x of [10, 11, 12]) holdPointer(x, 10);
      expect(control.ui.selected).toBe(false);
      releasePointer();
      expect(control.ui.selected).toBe(true);
      tap(10, 10);
      expect(control.ui.selected).toBe(false);
    },
  );

  it("keeps one control of a group selected", () => {
    const options = [0, 100].map((x) => {
      const control = createControl(option("speed"));
      control.dstRect.set(x, 0, 50, 50);
      return control;
    });
    runFrame();
    tap(10, 10);
    tap(110, 10);
    // Tapping the selected option again keeps it selected. A control without a group would switch
    // off here.
    tap(110, 10);
    expect(selected(options)).toEqual([false, true]);
  });
});

describe("a hotspot", () => {
  it("blocks taps from the control beneath, shows the image for its state and emits events", () => {
    for (const name of ["idle", "hover"]) addTestPicture(`Graphics/Pictures/${name}`, 50, 50, [Color.WHITE]);
    createControl(button("below", [0, 0, 100, 100], { zIndex: 1 }));
    const control = createControl({
      type: "ui.ImageButton",
      frame: [0, 0, 50, 50],
      fixedSize: true,
      images: ["idle", "hover"],
      zIndex: 2,
    });
    const emitted: string[] = [];
    for (const name of ["enter", "leave", "click", "action"])
      control.events.on(name, () => emitted.push(name));
    const behavior = control.behavior as Component_HotspotBehavior;
    // Reads the flags anew on each call, since they are compared both during the click event and
    // after the tap.
    const buttons = () => [behavior.buttonDown, behavior.buttonUp];
    // Listeners of the click may look at these flags, so they must already show the release while
    // the event is being emitted.
    control.events.once("click", () => expect(buttons()).toEqual([false, true]));
    runFrame();
    tap(10, 10);
    expect([control.image, ...buttons()]).toEqual(["hover", false, true]);
    control.enabled = false;
    // The disabled hotspot emits nothing but still covers the button, so this tap is lost. The
    // next one at 60 lies outside the hotspot and inside the button; it causes "leave" and the
    // single press.
    tap(10, 10);
    tap(60, 60);
    expect(control.image).toBe("idle");
    expect(emitted).toEqual(["enter", "click", "action", "leave"]);
    expect(pressed()).toEqual(["below"]);
  });

  it("shows the image of its new state right after a tap, and emits an event", () => {
    // The order matters: normal and hovered image for the unselected state, then the same pair for
    // the selected state.
    const images = ["off", "off, hovered", "on", "on, hovered"];
    for (const name of images) addTestPicture(`Graphics/Pictures/${name}`, 50, 50, [Color.WHITE]);
    const hotspot = { type: "ui.ImageButton", fixedSize: true, selectable: true, images };
    const control = createControl({ ...hotspot, frame: [0, 0, 50, 50] });
    const states: boolean[] = [];
    control.events.on("stateChanged", () => states.push(control.selected));
    const shown = [1, 2].map(() => {
      tap(10, 10);
      // Read without running another frame. The pointer still rests on the hotspot, so the hovered
      // image of the new state is expected.
      return control.image;
    });
    expect(shown).toEqual(["on, hovered", "off, hovered"]);
    expect(states).toEqual([true, false]);
  });

  it("on the stage accepts taps while an image loads, but not while it or its behaviour is disabled", () => {
    addTestPicture("Graphics/Pictures/idle", 50, 50, [Color.WHITE]);
    const late = addTestPicture("Graphics/Pictures/hover", 0, 0, [Color.WHITE]);
    // The picture for hovering exists but has no size yet. The hotspot has to keep showing "idle"
    // and its 50 by 50 area, or the tap at 140 would miss it.
    late.loaded = false;
    const hotspot = new gs.Object_Hotspot({ x: 100, y: 100 });
    hotspot.images = ["idle", "hover"];
    const emitted: string[] = [];
    hotspot.events.on("click", () => emitted.push("click"));
    hotspot.setup();
    testScene.addObject(hotspot);
    runFrame();
    Object.assign(Input.Mouse, { x: 140, y: 140, moved: true });
    runFrame();
    tap(140, 140);
    const shades = [hotspot, hotspot.behavior].map((disabled) => {
      disabled.enabled = false;
      tap(140, 140);
      // Enabled again before the colour is read. No frame runs in between, so the value still
      // shows the look during the tap: an alpha of 100 if the hotspot itself was disabled, and 0
      // if only its behaviour was.
      disabled.enabled = true;
      return hotspot.color.alpha;
    });
    expect([hotspot.image, emitted, shades]).toEqual(["idle", ["click"], [100, 0]]);
  });

  it("with the shape of a picture accepts taps only on visible pixels, even while the picture is shifted", () => {
    // Only the upper right quarter of the picture is filled; the rest stays transparent.
    addTestPicture("Graphics/Pictures/key", 80, 40, []).fillRect(40, 0, 40, 20, Color.WHITE);
    const picture = new gs.Object_Picture();
    picture.image = "key";
    picture.dstRect.set(10, 20, 80, 40);
    picture.offset.set(200, 100);
    const hotspot = new gs.Object_Hotspot();
    hotspot.target = picture;
    hotspot.images = null;
    hotspot.behavior.shape = "pixel";
    const onClick = vi.fn();
    hotspot.events.on("click", onClick);
    for (const object of [picture, hotspot]) {
      object.setup();
      testScene.addObject(object);
    }
    runFrame();
    // With the offset, the picture covers x = 210 to 290 and y = 120 to 160, and its filled part x
    // = 250 to 290 and y = 120 to 140. The first point lies in it, the next two hit transparent
    // pixels, and the last one would hit the filled part only without the offset.
    const clicks = [
      [260, 130],
      [260, 150],
      [220, 130],
      [60, 30],
    ].map(([x, y]) => {
      onClick.mockClear();
      tap(x!, y!);
      return onClick.mock.calls.length;
    });
    expect(clicks).toEqual([1, 0, 0, 0]);
  });

  it("on the stage keeps its states from a saved game of an earlier build, which stored one of them twice", () => {
    const hotspot = new gs.Object_Hotspot();
    const { behavior: saved, ...otherFields } = hotspot;
    const addSavedFields = (object: object, states: object): void => {
      for (const [name, value] of Object.entries(states))
        Object.defineProperty(object, name, { value, enumerable: true });
    };
    // Removing the behaviour and adding it back later puts the duplicate state before it in the
    // order of the fields, which is the order in which they are enumerated.
    Reflect.deleteProperty(hotspot, "behavior");
    addSavedFields(hotspot, { selected: false });
    Object.assign(hotspot, otherFields, { behavior: saved, enabled: false });
    addSavedFields(saved, { selected: true, enabled: true });
    const { selected, enabled, behavior } = saveObject(hotspot, [Graphics.viewport])();
    // The two stored selections contradict each other, and the one of the behaviour wins. The
    // enabled flags are separate states, so the hotspot stays disabled while its behaviour stays
    // enabled.
    expect([selected, enabled, behavior.selected, behavior.enabled]).toEqual([true, false, true, true]);
  });
});

describe("an image map", () => {
  it("runs the first action of the tapped hotspot", () => {
    addTestPicture("Graphics/Pictures/map", 200, 100, [Color.WHITE]);
    const hotspot = (name: string, x: number) => ({
      rect: [x, 0, 50, 50],
      actions: [
        { name: "press", params: name },
        { name: "press", params: "second" },
      ],
    });
    const map = {
      type: "ui.ImageMap",
      images: ["map"],
      hotspots: [hotspot("left", 0), hotspot("right", 100)],
    };
    createControl({
      type: "ui.FreeLayout",
      frame: [0, 0, 200, 30],
      clipRect: true,
      controls: [map],
    } as UIDescriptor);
    runFrame();
    // Hits the right hotspot, whose second action must not run. The following tap at 75 falls into
    // the gap between 50 and 100.
    tap(110, 10);
    tap(75, 10);
    // This point is outside the clipping rectangle.
    tap(10, 40);
    expect(pressed()).toEqual(["right"]);
  });

  it("highlights the hotspot under the pointer, even if nothing else changes on the screen", () => {
    for (const name of ["map", "lit"]) addTestPicture(`Graphics/Pictures/${name}`, 200, 100, [Color.WHITE]);
    const hotspots = [{ rect: [0, 0, 50, 50], actions: [] }];
    const map = { type: "ui.ImageMap", images: ["map", "lit"], hotspots };
    const [{ visual }] = createControl({ type: "ui.FreeLayout", controls: [map] })
      .controls as Object_ImageMap[];
    const images = [100, 10, 100].map((x) => {
      // Only the position changes; the flag for a moved mouse is not set. The highlight must
      // follow nevertheless, also when the pointer leaves again.
      Object.assign(Input.Mouse, { x, y: 10 });
      settleLayout();
      return visual.hotspots[0].image;
    });
    expect(images).toEqual(["map", "lit", "map"]);
  });
});

it.each([
  ["another scene was shown", () => Graphics.freeze()],
  ["a dialog covered it", () => createControl({ type: "ui.Panel", modal: true, zIndex: 2 })],
])("a button is no longer highlighted if the finger left it while %s", (_, coverScreen) => {
  const control = createControl({ type: "ui.Text", style: "titleText", frame: [0, 0, 100, 50] });
  holdPointer(10, 10);
  expect(control.ui.hover).toBe(true);
  coverScreen();
  holdPointer(10, 10);
  // The finger is gone from the screen, but no movement is reported. The highlight has to end
  // because of the position alone.
  Object.assign(Input.Mouse, { x: -10000, y: -10000, moved: false });
  runFrame();
  expect(control.ui.hover).toBe(false);
});

describe("the input of a frame", () => {
  it("is emitted as one event of each type, in order, but not while controls appear", () => {
    const emitted: string[] = [];
    // Listeners are added in a different order than the expected one, so the result reflects the
    // order of emission and not of registration.
    for (const name of ["keyUp", "mouseUp", "mouseDown", "mouseMoved"] as const) {
      GlobalEventManager.on(name, () => emitted.push(name));
    }
    const act = (): void => {
      Object.assign(Input.Mouse, { moved: true, buttonDown: true, buttonUp: true });
      Input.keyUp = true;
      runFrame();
    };
    act();
    expect(emitted).toEqual(["mouseMoved", "mouseDown", "mouseUp", "keyUp"]);
    const animations = [
      { event: "onInitialize", flow: [{ type: "blendTo", opacity: 255, duration: 3, wait: true }] },
    ];
    const first = createControl({ type: "ui.Panel", animations });
    const second = createControl({ type: "ui.Panel", animations });
    first.ui.appear();
    runFrame();
    second.ui.appear();
    // The first control disappears in the middle of its animation while the second is still
    // appearing. Its removal must not lift the block that the second one still needs.
    first.dispose();
    act();
    expect(emitted).toHaveLength(4);
    // The animation lasts 3 frames, so 8 are enough for it to end. The next input must then get
    // through, which shows that the disposed control left no block behind.
    for (let frame = 0; frame < 8; frame++) runFrame();
    act();
    expect(emitted).toHaveLength(8);
    expect(testScene.disposed).toBe(false);
    const handler = testScene.components.find((component) => component instanceof Component_InputHandler)!;
    handler.blockInput = true;
    act();
    expect(emitted).toHaveLength(8);
  });
});
