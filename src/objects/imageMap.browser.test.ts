/*
 * Tests image maps in a browser by their drawn pixels, their handled taps and the events they
 * emit. Before each test, a new test screen gets three pictures of one colour each, so a pixel's
 * colour tells which picture a button shows. Most tests build the same map with `createMap`, move
 * the pointer or tap at screen coordinates, and call `update` before they read colours. The
 * variable store and `Input.Mouse` are shared services, so pointer state that a test changes can
 * affect what follows.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { pressAt } from "../../tests/testPress";
import { saveObject } from "../../tests/testSaving";
import { addTestPicture, drawnColor, openTestScreen } from "../../tests/testScreen";
import { until } from "../../tests/until";
import type { ImageMapEntry } from "../components/ImageMapEntry";
import { Color } from "../engine/platform/Color";
import { Rect } from "../engine/platform/Rect";
import { InterpreterContext } from "../runtime/InterpreterContext";
import { GameManager, Graphics, Input, ResourceManager } from "../services";
import { Object_ImageMap } from "./Object_ImageMap";
import { Object_Picture } from "./Object_Picture";

const GROUND = [40, 40, 40];
const HOVER = [0, 200, 0];
const SELECTED = [0, 0, 200];
const sound = { index: 2, scope: 1, domain: 0 };

beforeEach(() => {
  openTestScreen();
  GameManager.variableStore.setupDomains([""]);
  for (const [name, [red, green, blue]] of Object.entries({
    ground: GROUND,
    hover: HOVER,
    selected: SELECTED,
  })) {
    addTestPicture(`Graphics/Pictures/${name}`, 400, 300, [new Color(red, green, blue, 255)]);
  }
});

/** Creates an image map at (100, 50) with buttons that jump to a label, set a switch and store a digit. */
function createMap(...others: ImageMapEntry[]): Object_ImageMap {
  const map = new Object_ImageMap();
  // The tests see the first entry as the normal picture, the second under the pointer and the
  // fourth while a button's switch is on.
  map.images = ["ground", "hover", null, "selected", null];
  const size = { width: 80, height: 40 };
  // Positions are relative to the map at (100, 50). The first button covers x 120 to 200 and y 70
  // to 110 on the screen, so (130, 80) hits it; (130, 170) and (130, 260) hit the other two. (110,
  // 60) is on the map but beside these three.
  map.hotspots = [
    { x: 20, y: 20, size, data: { action: 1, label: "start", finish: true } },
    { x: 20, y: 100, size, data: { action: 2, commonEventId: "sound", bindToSwitch: true, switch: sound } },
    {
      x: 20,
      y: 200,
      size,
      data: { bindValueTo: true, bindValueVariable: { index: 6, scope: 0 }, bindValue: 7 },
    },
    ...others,
  ];
  map.visual.variableContext = new InterpreterContext("pad");
  map.dstRect.x = 100;
  map.dstRect.y = 50;
  // Builds the sub-objects from the images and buttons, so both must be set before.
  map.setup();
  map.update();
  return map;
}

function moveTo(x: number, y: number): void {
  Input.Mouse.x = x;
  Input.Mouse.y = y;
}

/** Taps a point and returns whether the image map has handled the tap. */
const tapAt = (x: number, y: number): boolean => pressAt(x, y).receiver !== null;

it("an image map highlights the hovered button and shows a button as selected while its switch is on", () => {
  const map = createMap();
  expect([map.dstRect.width, map.dstRect.height]).toEqual([400, 300]);
  moveTo(130, 80);
  GameManager.variableStore.setBooleanValueTo(sound, true);
  map.update();
  expect([drawnColor(130, 80), drawnColor(130, 170), drawnColor(130, 260)]).toEqual([
    HOVER,
    SELECTED,
    GROUND,
  ]);
  expect(drawnColor(110, 60)).toEqual(GROUND);
});

it("an image map that fades in looks like one picture, in which a hovered button shows another one", () => {
  const [ground, hover] = ["ground", "hover"].map((name, index) => {
    const picture = addTestPicture(`Graphics/Pictures/${name}`, 400, 300, []);
    // The colour depends on the position, so a part drawn in the wrong place differs. At (20, 20),
    // the ground is (10, 10, 0) and the hover picture is (10, 10, 200).
    for (let y = 0; y < 300; y += 10)
      for (let x = 0; x < 400; x += 10) picture.fillRect(x, y, 10, 10, new Color(x / 2, y / 2, 200 * index));
    return picture;
  });
  const draw = (object: Object_ImageMap | Object_Picture): Uint8ClampedArray => {
    // Where two parts of a half-transparent image map overlap, the screen is brighter.
    object.opacity = 128;
    object.update();
    Graphics.update();
    const { data } = Graphics.snapshot().getImageData(100, 50, 400, 300);
    // Clears the stage for the next call, which draws at the same place.
    object.dispose();
    return data;
  };
  moveTo(130, 80);
  // The extra button spans y 40 to 210 and so crosses the rows of the other three, which start at
  // 20, 100 and 200. The ground around them cannot be split into simple rows.
  const seen = draw(createMap({ x: 150, y: 40, size: { width: 60, height: 170 }, data: {} }));
  // Must follow the drawing of the map. Before it, the ground itself would contain the hover
  // colours, and a missing highlight would not be noticed.
  ground.blt(20, 20, hover, new Rect(20, 20, 80, 40));
  const picture = Object.assign(new Object_Picture(), { image: "ground" });
  picture.dstRect.set(100, 50, 400, 300);
  const expected = draw(picture);
  // On failure, the result is the index of the first different byte. Index 1604, for example, is
  // the red value of pixel 401, which is at (1, 1).
  expect(seen.findIndex((value, index) => value !== expected[index])).toBe(-1);
});

it("an image map shows no seams around its buttons on a scaled canvas", () => {
  Graphics.onResize(1920, 1080);
  moveTo(-100, -100);
  createMap();
  Graphics.update();
  // Leaves out one pixel at each outer edge, so that only seams inside the map count. A gap would
  // let the black background through and lower the red value below 40.
  const { data } = Graphics.snapshot().getImageData(101, 51, 398, 298);
  const reds = new Set(data.filter((_, index) => index % 4 === 0));
  expect([...reds]).toEqual([GROUND[0]]);
});

it("a tap on a button stores its value and emits its action, and other taps are ignored", () => {
  const map = createMap();
  const events: unknown[] = [];
  map.events.on("jumpTo", ({ label }) => events.push(["jumpTo", label]));
  const digit = { index: 6, scope: 0 };
  GameManager.variableStore.setNumberValueTo(digit, 5, map.visual.variableContext);
  // The digit is read without a context, and 5 is the value stored under the map's own context.
  // The third button replaces it with 7 later and emits no event.
  map.events.on("callCommonEvent", ({ commonEventId }) =>
    events.push(["callCommonEvent", commonEventId, GameManager.variableStore.numberValueOf(digit)]),
  );
  map.events.on("finish", () => events.push(["finish"]));
  expect(tapAt(130, 80)).toBe(true);
  expect(tapAt(130, 170)).toBe(true);
  expect(tapAt(130, 260)).toBe(true);
  expect(events).toEqual([["jumpTo", "start"], ["finish"], ["callCommonEvent", "sound", 5]]);
  expect(GameManager.variableStore.booleanValueOf(sound)).toBe(true);
  expect(GameManager.variableStore.numberValueOf(digit, { id: "pad" })).toBe(7);

  expect(tapAt(105, 55)).toBe(false);
  // While the interpreter has a sub-interpreter, the button that jumps is ignored, but the one
  // that calls a common event still works.
  map.visual.interpreter = { subInterpreter: {} };
  expect([tapAt(130, 80), tapAt(130, 170)]).toEqual([false, true]);
  map.finish();
  expect(tapAt(130, 170)).toBe(false);
});

it("a tap runs all buttons under the pointer, but a finger that misses all runs only the nearest", () => {
  const size = { width: 30, height: 20 };
  const jump = (x: number, label: string) => ({ x, y: 30, size, data: { action: 1, label } });
  const map = createMap(jump(40, "small"), jump(109, "next"));
  const labels: unknown[] = [];
  map.events.on("jumpTo", ({ label }) => labels.push(label));
  const labelsAt = (x: number): unknown[] => {
    labels.length = 0;
    tapAt(x, 90);
    // Returns a copy, because the next call empties the same array and would change the earlier
    // result.
    return [...labels];
  };
  expect([labelsAt(130), labelsAt(150)]).toEqual([["start"], ["start", "small"]]);
  Input.Mouse.isFinger = true;
  // x 204 is 4 pixels right of the first button, which ends at 200, and 5 pixels left of "next",
  // which starts at 209.
  expect(labelsAt(204)).toEqual(["start"]);
  Input.Mouse.isFinger = false;
});

it("a tap reaches only the image map in front", () => {
  const tapped: string[] = [];
  const maps = ["behind", "in front"].map((name) => {
    const map = createMap();
    map.events.on("finish", () => tapped.push(name));
    return map;
  });
  Graphics.update();
  for (const map of maps) map.update();
  tapAt(130, 80);
  expect(tapped).toEqual(["in front"]);
});

it("a tap removes the highlight before its action, which may take a screenshot", () => {
  const map = createMap();
  moveTo(130, 80);
  map.update();
  const seen = [drawnColor(130, 80)];
  // Reads the colour while the tap is still being handled, as a screenshot taken by the action
  // would.
  map.events.on("jumpTo", () => seen.push(drawnColor(130, 80)));
  tapAt(130, 80);
  expect(seen).toEqual([HOVER, GROUND]);
});

it("a loaded image map has the saved states of its buttons, and stays under a picture that was shown later", () => {
  const map = createMap();
  map.visual.hotspots[0].enabled = false;
  const cover = Object.assign(new Object_Picture(), { image: "selected", zIndex: map.zIndex + 1 });
  cover.dstRect.set(170, 70, 400, 300);
  cover.update();
  const load = saveObject([map, cover], [Graphics.viewport]);
  map.dispose();
  cover.dispose();

  const [restored, restoredCover] = load() as [Object_ImageMap, Object_Picture];
  // The map is updated after its cover, so it would come out on top if the update order decided
  // instead of the saved `zIndex`.
  restoredCover.update();
  restored.update();
  expect([drawnColor(150, 80), drawnColor(175, 80)]).toEqual([GROUND, SELECTED]);
  expect(restored.visual.hotspots.map(({ enabled }) => enabled)).toEqual([false, true, true]);
  expect([tapAt(130, 80), tapAt(130, 170)]).toEqual([false, true]);
  restored.update();
  // The tap has also turned the second button's switch on, so the hover picture takes precedence
  // over the selected one.
  expect([drawnColor(110, 60), drawnColor(130, 170)]).toEqual([GROUND, HOVER]);
});

it("the buttons work while the picture is missing, and the picture is shown once it arrives", async () => {
  delete ResourceManager.resourcesByPath["Graphics/Pictures/ground"];
  const map = createMap();
  await until(() => ResourceManager.resourcesByPath["Graphics/Pictures/ground"]?.loaded);
  expect(console.error).toHaveBeenCalledOnce();
  vi.mocked(console.error).mockClear();
  const restored = saveObject(map, [Graphics.viewport])();
  restored.update();
  expect(tapAt(130, 80)).toBe(true);
  // The restored map lies exactly over the first one and would otherwise receive its taps.
  restored.dispose();
  expect([map.dstRect.width, tapAt(130, 80), tapAt(130, 170)]).toEqual([100, true, true]);
  addTestPicture("Graphics/Pictures/ground", 400, 300, [new Color(40, 40, 40, 255)]);
  map.update();
  // An equal number of sub-objects shows that no parts from the time without a picture remain. The
  // selection made by the earlier tap must survive this rebuild.
  expect([map.dstRect.width, map.subObjects.length]).toEqual([400, createMap().subObjects.length]);
  expect(map.visual.hotspots[1].selected).toBe(true);
  expect(drawnColor(110, 60)).toEqual(GROUND);
});

it("a button that is larger than the picture covers it completely, and the picture is built only once", () => {
  const map = new Object_ImageMap();
  map.images = ["ground"];
  map.hotspots = [{ x: 0, y: 0, size: { width: 500, height: 400 }, data: { action: 1, label: "start" } }];
  map.setup();
  const [button] = map.subObjects;
  map.update();
  // The button hides the whole ground, so it is the only sub-object, and `update` must keep the
  // same instance. Beyond 400 by 300 it draws nothing, although it is 500 by 400.
  expect([map.subObjects.length, map.subObjects[0] === button]).toEqual([1, true]);
  expect([drawnColor(390, 290), drawnColor(410, 290), drawnColor(390, 310)]).toEqual([
    GROUND,
    [0, 0, 0],
    [0, 0, 0],
  ]);
});
