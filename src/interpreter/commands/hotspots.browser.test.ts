/*
 * Runs command lists on a test stage, simulates input frame by frame and checks how far the
 * commands got. In most tests a counter variable stands behind a wait or a label, so its value
 * shows whether the wait ended and where a jump landed. The stage is opened again before each
 * test. The helpers write straight into the state of `Input` and then run frames, because the
 * handlers react only while frames run. Image maps, hotspots and pictures share screen positions,
 * so that the same tap at (450, 325) serves many tests.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { addTestPicture, drawnColor } from "../../../tests/testScreen";
import { openTestStage, run, runFrames, runInParallel, type Step, stage } from "../../../tests/testStage";
import { Color } from "../../engine/platform/Color";
import type { Object_ImageMap } from "../../objects/Object_ImageMap";
import { GameManager, GlobalEventManager, Input, RecordManager } from "../../services";
import { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import { resumeOnInput } from "./inputStates";

// This file tests the commands for image maps, hotspots and input with simulated presses and keys.

const counter = { index: 1 };
/**
 * Operation 1 adds the value to the variable, while operation 0, used further below, sets it. The
 * different amounts show in the sum which of the commands ran.
 */
const [addOne, addTen]: Step[] = [1, 10].map((sourceValue) => [
  "gs.ChangeNumberVariables",
  { target: 0, targetVariable: counter, operation: 1, source: 0, sourceValue },
]);
/**
 * With duration 0, tests need not wait for animations.
 */
const still = { duration: 0, easing: { type: 0, inOut: 0 }, animation: { type: 1 } };
const size = { width: 100, height: 50 };
const nothing = { type: 0, label: "" };
const actions = {
  onClick: nothing,
  onEnter: nothing,
  onLeave: nothing,
  onDrag: nothing,
  onSelect: nothing,
  onDeselect: nothing,
};

/**
 * The button covers x 400 to 500 and y 300 to 350, since its position is relative to the map's
 * upper left corner. A tap at (450, 325) hits its centre.
 */
const map = (data: object, waitForCompletion = 1): Step => [
  "gs.ShowImageMap",
  {
    number: 5,
    ground: { name: "ground" },
    positionType: 1,
    position: { x: 400, y: 300 },
    hotspots: [{ x: 0, y: 0, size, data }],
    waitForCompletion,
    ...still,
  },
];

const numberOf = (variable: { index: number }) => stage.interpreter.numberValueOf(variable);

beforeEach(() => {
  openTestStage();
  // The red value 9 lets a later test tell this picture from an empty spot, where it reads 0.
  addTestPicture("Graphics/Pictures/ground", 300, 200, [new Color(9, 9, 9, 255)]);
  stage.interpreter.context.set("stage", stage);
});

/** Runs a frame with the pointer at a position and the left button up (0), down (1) or just released (2). */
function point(x: number, y: number, state: number): void {
  const { Mouse } = Input;
  // The two flags report a change in this frame, while `buttons` below holds the state of the
  // single button. Waits for any button read the flags and waits for one button read the state, so
  // both must agree.
  Object.assign(Mouse, { x, y, moved: true, buttonDown: state === 1, buttonUp: state === 2 });
  Mouse.buttons[Mouse.LEFT] = state;
  runFrames(1);
}

/**
 * Press and release need separate frames to be seen as two events. The further frames give the
 * resumed commands time to run.
 */
function tap(x: number, y: number): void {
  point(x, y, 1);
  point(x, y, 2);
  runFrames(2);
}

// The events run in parallel because the stage's own interpreter is paused by the map and could
// not run the erasing commands.
it.each([
  ["a button jumps", { action: 1, label: "on" }, () => tap(450, 325)],
  ["a button finishes it", { finish: true }, () => tap(450, 325)],
  ["a button calls a missing event", { action: 2, commonEventId: "gone" }, () => tap(450, 325)],
  ["an event erases it", {}, () => runInParallel(["gs.EraseImageMap", { number: 5, ...still }])],
  ["an event erases it as a picture", {}, () => runInParallel(["gs.ErasePicture", { number: 5 }])],
  [
    "an event shows a picture with the same number",
    {},
    () => runInParallel(["gs.ShowPicture", { number: 5, ...still }]),
  ],
])("an image map pauses the commands until %s", (_name, data, act) => {
  // The label stands directly after the map, so a jump and a normal end of the wait both lead to
  // `addOne`.
  run(map(data), ["gs.Label", { name: "on" }], addOne);
  // Long enough to show that the end of the entrance animation does not end the wait.
  runFrames(100);
  expect(numberOf(counter)).toBe(0);
  act();
  runFrames(1);
  expect(numberOf(counter)).toBe(1);
});

// Here the map itself does not pause the commands, so its "finish" event goes to
// `onImageMapFinish`, which may end an idle wait but must leave a timed wait alone.
it.each<[string, Step, () => void, number]>([
  ["ends an idle wait when its button is pressed", ["gs.Idle"], () => tap(450, 325), 1],
  [
    "ends an idle wait when it is erased",
    ["gs.Idle"],
    () => runInParallel(["gs.EraseImageMap", { number: 5, ...still }]),
    1,
  ],
  ["ends no other wait", ["gs.WaitCommand", { time: 200 }], () => tap(450, 325), 0],
  ["does not end an idle wait when another map replaces it", ["gs.Idle"], () => runInParallel(map({}, 0)), 0],
])("an image map without waitForCompletion %s", (_name, wait, act, expected) => {
  run(map({ finish: true }, 0), wait, addOne);
  runFrames(5);
  act();
  runFrames(1);
  expect(numberOf(counter)).toBe(expected);
});

it("a button of an image map cannot jump while its interpreter waits for an event", () => {
  run(map({ action: 1, label: "on" }, 0), ["gs.Idle"], ["gs.Label", { name: "on" }], addOne);
  // The first tap comes while a subinterpreter is set and must change nothing. The second comes
  // after it is removed and must jump, which also proves that the refused tap did not use up the
  // button.
  const seen = [new Component_CommandInterpreter(), null].map((subInterpreter) => {
    Object.assign(stage.interpreter, { subInterpreter });
    tap(450, 325);
    return [numberOf(counter), stage.interpreter.isWaiting];
  });
  expect(seen).toEqual([
    [0, true],
    [1, false],
  ]);
});

it.each([0, 5])("an image map that fades out in %i frames emits its end once", (duration) => {
  // The map must be fetched before it is erased, as it is listed under its number only while it
  // exists.
  run(map({}, 0));
  const onFinish = vi.fn();
  (stage.pictures[5] as Object_ImageMap).events.on("finish", onFinish);
  run(["gs.EraseImageMap", { number: 5, ...still, duration }]);
  // Runs past the longer fade of 5 frames, so that a second "finish" event would be counted too.
  runFrames(9);
  expect(onFinish).toHaveBeenCalledOnce();
});

it("each hotspot keeps the number that its bound variable had when it was created", () => {
  // Both hotspots bind this one variable. It holds 1 when the first is created and 2 by the time
  // of the tap.
  const row = { index: 2 };
  const chosen = { index: 3 };
  const add = (number: number): Step[] => [
    [
      "gs.ChangeNumberVariables",
      { target: 0, targetVariable: row, operation: 0, source: 0, sourceValue: number },
    ],
    [
      "gs.AddHotspot",
      {
        number,
        positionType: 0,
        box: { x: 0, y: 100 * number, size },
        actions: {
          ...actions,
          onClick: { type: 4, label: "on", bindValue: row, bindValueVariable: chosen },
        },
      },
    ],
  ];
  // A host page may replace this method, which receives the command's parameters.
  const onHotspotClick = vi.spyOn(Component_CommandInterpreter.prototype, "onHotspotClick");
  run(...add(1), ...add(2), ["gs.Idle"], ["gs.Label", { name: "on" }], addOne);
  // Hits the first hotspot, which covers y 100 to 150; the second begins at y 200.
  tap(50, 125);
  // Reading the variable at the time of the click would give 2 instead of 1. The counter also
  // rises, because the spy still calls the real method.
  expect([numberOf(chosen), numberOf(counter)]).toEqual([1, 1]);
  expect(onHotspotClick.mock.lastCall![1].params).toMatchObject({ number: 1 });
});

// A missing picture leaves the hotspot without a target and with its initial area of 0 by 0 in the
// upper left corner. The touch at (2, 2) is close to it, but must not count.
it.each([
  ["presses a hotspot with a box", { positionType: 0, box: { x: 0, y: 0, size } }, 1],
  ["does not press a hotspot on a missing picture", { positionType: 2, pictureNumber: 9 }, 0],
])("a touch in the corner of the screen %s", (_name, position, expected) => {
  const onClick = { type: 0, label: "on" };
  run(
    ["gs.AddHotspot", { ...position, actions: { ...actions, onClick } }],
    ["gs.Idle"],
    ["gs.Label", { name: "on" }],
    addOne,
  );
  Input.Mouse.isFinger = true;
  tap(2, 2);
  expect(numberOf(counter)).toBe(expected);
});

describe("a hotspot on a picture", () => {
  /** Adds a hotspot to a picture at (400, 300). Returns a function that counts the clicks of taps at some points. */
  const addHotspotOnPicture = (name: string, shape?: string) => {
    const picture = { graphic: { name }, positionType: 1, position: { x: 400, y: 300 } };
    run(["gs.ShowPicture", { number: 1, ...picture, ...still }]);
    run(["gs.AddHotspot", { positionType: 2, pictureNumber: 1, shape, actions }]);
    // The hotspot takes over the picture's area during an update, so a frame must pass before the
    // first tap.
    runFrames(1);
    const onClick = vi.fn();
    stage.hotspots[0]!.events.on("click", onClick);
    return (...points: [number, number][]): number[] =>
      points.map(([x, y]) => {
        // Makes each result the count of one tap instead of a running total.
        onClick.mockClear();
        tap(x, y);
        return onClick.mock.calls.length;
      });
  };

  it("has the position and size of the picture, even after the picture has moved", () => {
    const countClicks = addHotspotOnPicture("ground");
    // The picture covers x 400 to 700 and y 300 to 500. The first two points lie just inside
    // opposite corners, the third is left of it and the fourth below it.
    expect(countClicks([401, 301], [699, 499], [399, 301], [401, 501])).toEqual([1, 1, 0, 0]);
    // Moves the picture without a command, so the hotspot has to follow by itself.
    Object.assign(stage.pictures[1]!.dstRect, { x: 500, y: 150 });
    runFrames(2);
    expect(countClicks([501, 151], [401, 301])).toEqual([1, 0]);
  });

  it('ignores taps on transparent pixels if its shape is "pixel"', () => {
    const picture = addTestPicture("Graphics/Pictures/key", 80, 40, []);
    // Fills only the upper right quarter. On screen that is x 440 to 480 and y 300 to 320, so the
    // second tap misses to the left and the third below.
    picture.fillRect(40, 0, 40, 20, Color.WHITE);
    expect(addHotspotOnPicture("key", "pixel")([450, 310], [430, 310], [450, 330])).toEqual([1, 0, 0]);
  });
});

it("a hotspot that is added again gets the new position and images", () => {
  const add = (position: object): Step => [
    "gs.AddHotspot",
    { actions: { ...actions, onClick: { type: 0, label: "on" } }, ...position },
  ];
  const box = { x: 400, y: 300, size };
  run(["gs.ShowPicture", { number: 1, graphic: { name: "ground" }, position: { x: 0, y: 0 }, ...still }]);
  // Starts on a picture, so that the following commands must also release the hotspot from its
  // target.
  run(add({ positionType: 2, pictureNumber: 1 }));
  runFrames(1);
  // The repeated name matters: each command first sets the box's size of 100 by 50, and the same
  // image must then enlarge the hotspot to 300 by 200 again.
  const seen = ["ground", "ground", "", "ground"].map((name) => {
    run(add({ positionType: 0, box, baseGraphic: { name } }));
    runFrames(1);
    const { x, y, width, height } = stage.hotspots[0]!.dstRect;
    return [x, y, width, height, drawnColor(410, 310)[0]];
  });
  // Each row holds x, y, width, height and the red value at (410, 310), a point inside both sizes.
  // In the third row the size falls back to that of the box and nothing is drawn.
  expect(seen).toEqual([
    [400, 300, 300, 200, 9],
    [400, 300, 300, 200, 9],
    [400, 300, 100, 50, 0],
    [400, 300, 300, 200, 9],
  ]);
});

const labelName = { index: 5 };
/**
 * Lies where the button of `map` lies, so the same tap works for both.
 */
const hotspot = (label: string): Step => [
  "gs.AddHotspot",
  { positionType: 0, box: { x: 400, y: 300, size }, actions: { ...actions, onClick: { type: 0, label } } },
];
const on: Step = ["gs.Label", { name: "on" }];
const callInlineEvent: Step = ["gs.CallCommonEvent", { commonEventId: "inline" }];

/** Creates an inline common event. Its commands replace the calls of the event. */
function createInlineEvent(...steps: Step[]): void {
  const commands = steps.map(([id, params = {}]) => ({ id, params, indent: 0 }));
  // Replaces all common events, and gives just the properties that these tests need.
  RecordManager.commonEvents = { inline: { inline: true, commands } } as never;
}

it.each<[string, Step]>([
  ["a hotspot", hotspot("on")],
  ["a button of a picture", map({ action: 1, label: "on" }, 0)],
  ["a timer", ["gs.StartTimer", { number: 1, interval: 3, action: { type: 0, data: { label: "on" } } }]],
  ["a name in a variable", ["gs.JumpToLabel", { name: labelName }]],
])("%s jumps to the label of its own event, even if the event is inlined twice", (_way, step) => {
  // Each copy waits at "gs.Idle" until its trigger jumps past it. The erasing commands remove the
  // trigger, so that the first copy's hotspot or timer cannot act during the second copy.
  createInlineEvent(
    step,
    ["gs.Idle"],
    on,
    ["gs.EraseHotspot", { number: 0 }],
    ["gs.StopTimer", { number: 1 }],
    addOne,
  );
  stage.interpreter.setStringValueTo(labelName, "on");
  run(callInlineEvent, callInlineEvent, addTen);
  // One round for each copy. In the cases without a button the taps hit nothing, and only the
  // passing frames count; they exceed the timer's interval of 3.
  for (let taps = 0; taps < 2; taps++) {
    tap(450, 325);
    runFrames(5);
  }
  // Both copies add 1 and the last command adds 10. If the first jump landed in the second copy,
  // one `addOne` would be missing and the sum would be 11.
  expect(numberOf(counter)).toBe(12);
});

it("a button jumps to the label of its own event, even after the event has ended", () => {
  const end = { name: "end" };
  createInlineEvent(hotspot("on"), ["gs.JumpToLabel", end], on, addOne, ["gs.Label", end]);
  // The outer list has a label of the same name before `addTen`, and skips it at the start. A jump
  // to that label instead of the event's own would make the counter 10.
  run(["gs.JumpToLabel", { name: "begin" }], on, addTen, ["gs.Label", { name: "begin" }], callInlineEvent, [
    "gs.Idle",
  ]);
  tap(450, 325);
  expect(numberOf(counter)).toBe(1);
});

it("a key resumes each interpreter that waits for it, but no disposed one, and none while a menu covers the scene", () => {
  // Key 113 is above 100, so it stands for key code 13, which is set below.
  const commands = [{ id: "gs.WaitForInput", params: { key: 113, state: 1 }, indent: 0 }];
  // All three interpreters share this object, as which their listeners are registered. Replacing
  // or removing the listeners of one must not affect the others.
  const event = { commands, scene: stage } as unknown as Component_CommandInterpreter["object"];
  const [ended, ...runs] = [1, 2, 3].map(() => {
    const interpreter = Object.assign(new Component_CommandInterpreter(), { object: event });
    interpreter.start();
    interpreter.update();
    return interpreter;
  });
  expect(runs.map(({ isWaiting }) => isWaiting)).toEqual([true, true]);
  // Start to listen a second time, as after a change of scene.
  for (const run of runs) resumeOnInput(run);
  ended.dispose();
  const listening = GlobalEventManager.handlers.keyDown!.flat().filter(({ owner }) => owner === event);
  // Two remain: listening again replaced the handlers instead of doubling them, and disposing the
  // first interpreter removed its own.
  expect(listening.length).toBe(runs.length);
  // The hidden scene comes first, because the key press in the visible scene ends the waits.
  for (const visible of [false, true]) {
    stage.visible = visible;
    // Needs both: the flag reports that some key went down, and the handler then checks the state
    // of the awaited key.
    Object.assign(Input, { keyDown: true }).keys[13] = 1;
    runFrames(1);
    expect(runs.map(({ isWaiting }) => isWaiting)).toEqual([!visible, !visible]);
  }
});

it("a slider stores its position, from 0 to 100, even when it is dragged past the ends of its track", () => {
  const percent = { index: 4 };
  // The handle is 20 wide on a track of 280, which leaves 260 to move. The pointer holds its
  // centre, so x 240 gives (240 - 10 - 100) / 260, or 50 percent.
  const dragging = {
    enabled: 1,
    horizontal: 1,
    vertical: 0,
    variable: percent,
    rect: { x: 100, y: 0, size: { width: 280, height: 16 } },
  };
  run([
    "gs.AddHotspot",
    { positionType: 0, box: { x: 100, y: 0, size: { width: 20, height: 16 } }, actions, dragging },
  ]);
  // Presses the track beside the handle, which still covers x 100 to 120. The button then stays
  // down for the points that follow.
  point(300, 8, 1);
  const positions = [
    [240, 8],
    [370, 8],
    [379, 8],
  ].map(([x, y]) => {
    point(x, y, 1);
    return numberOf(percent);
  });
  // Far below the track and left of it: the height is ignored on a horizontal track, and the
  // negative distance is limited to 0.
  point(20, 300, 1);
  point(20, 300, 2);
  expect([...positions, numberOf(percent)]).toEqual([50, 100, 100, 0]);
  // The handle is back at the left end, so this tap shows that a click on the track moves it
  // without a drag.
  tap(240, 8);
  expect(numberOf(percent)).toBe(50);
});

it.each([
  [1, 1, () => point(5, 5, 1)],
  [
    101,
    2,
    () => {
      // The wait is for state 2, so the release in the next frame is what counts.
      point(5, 5, 1);
      point(5, 5, 2);
    },
  ],
  [
    113,
    1,
    () => {
      Input.keys[13] = 1;
      Input.keyDown = true;
    },
  ],
  [
    100,
    1,
    () => {
      // A wait for any key reads just this flag, so no single key needs a state.
      Input.keyDown = true;
    },
  ],
])("gs.WaitForInput waits for input %i in state %i, even during an instant skip", (key, state, act) => {
  Object.assign(GameManager.tempSettings, { skip: true, skipTime: 0 });
  run(["gs.WaitForInput", { key, state }], addOne);
  runFrames(3);
  // A released key calls the handler but matches none of the awaited inputs, not even the release
  // of any mouse button, so the wait must go on.
  Input.keyUp = true;
  runFrames(1);
  expect(numberOf(counter)).toBe(0);
  act();
  runFrames(1);
  expect(numberOf(counter)).toBe(1);
});
