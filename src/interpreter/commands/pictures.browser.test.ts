/*
 * Runs picture and screen commands on a test stage and compares the resulting pixels with expected
 * colours and rectangles. Each test starts with a fresh stage and a striped test image, runs
 * commands, lets a few frames pass and then samples single points or measures the area of one
 * colour. Commands within a test build on each other, because the stage keeps its pictures, zoom
 * and pan until the next test, so the order of the expectations matters.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { addTestPicture, drawnBounds, drawnColor, paintQuarters } from "../../../tests/testScreen";
import {
  countBlockedFrames,
  openTestStage,
  run,
  runFrames,
  type Step,
  stage,
} from "../../../tests/testStage";
import { Color } from "../../engine/platform/Color";
import { Graphics, RecordManager } from "../../services";

// This file tests the pixels that pictures and screen commands draw.

const [RED, GREEN, BLUE, BLACK] = [
  [255, 0, 0],
  [0, 255, 0],
  [0, 0, 255],
  [0, 0, 0],
] as const;
/**
 * Spread into commands so that their change is complete within the few frames that a test waits.
 */
const still = { duration: 0, easing: { type: 0, inOut: 0 }, animation: { type: 1 } };

/**
 * `params` comes last and replaces whole properties. A test that passes its own `position` must
 * therefore repeat `x` and `y`, as the mirrored case does.
 */
const show = (params: object): Step => [
  "gs.ShowPicture",
  { graphic: { name: "stripes" }, position: { x: 100, y: 100 }, ...still, ...params },
];

/** Runs commands and returns the colours of the screen at row `y` and columns `xs`. */
function rowColors(y: number, xs: number[], ...commands: Step[]): number[][] {
  // Even without commands, a call advances the stage by four frames, which matters to tests that
  // count time.
  run(...commands);
  runFrames(4);
  return xs.map((x) => drawnColor(x, y));
}

// At x = 100 in its own size, the image is red from column 100, green from 120 and blue from 140,
// and ends before 160. The columns 110, 130, 150 and 170 thus hit each stripe and the background
// once.
beforeEach(() => {
  openTestStage();
  const stripes = [RED, GREEN, BLUE].map(([red, green, blue]) => new Color(red, green, blue));
  addTestPicture("Graphics/Pictures/stripes", 60, 60, stripes);
});

/**
 * Stretched to 300 pixels, each stripe is 100 wide, so all four sampled columns fall into the red
 * one. Repeated instead, column 170 is 70 pixels into the picture, which is 10 pixels into the
 * second copy: red again.
 */
const wide = { type: 1, width: 300, height: 60 };

it.each([
  ["in its own size", {}, [RED, GREEN, BLUE, BLACK]],
  ["mirrored", { position: { x: 100, y: 100, horizontalFlip: 1 } }, [BLUE, GREEN, RED, BLACK]],
  ["in the size of the command", { size: wide }, [RED, RED, RED, RED]],
  ["repeated", { visual: { type: 1 }, size: wide }, [RED, GREEN, BLUE, RED]],
  [
    "as a frame",
    { visual: { type: 2, frame: { thickness: 20, cornerSize: 20 } }, size: wide },
    [RED, GREEN, GREEN, GREEN],
  ],
  ["as a bar", { visual: { type: 3, threePartImage: { orientation: 0 } }, size: wide }, [RED, RED, RED, RED]],
  [
    "as a colour",
    { visual: { type: 4, quad: { color: { red: 0, green: 0, blue: 255, alpha: 255 } } }, size: wide },
    [BLUE, BLUE, BLUE, BLUE],
  ],
])("a picture is drawn %s", (_name, params, colors) => {
  expect(rowColors(105, [110, 130, 150, 170], show(params))).toEqual(colors);
});

it("a cropped picture shows only the selected part of its image, at the same position", () => {
  const [red, green, blue] = [new Color(255, 0, 0), new Color(0, 255, 0), new Color(0, 0, 255)];
  paintQuarters(addTestPicture("Graphics/Pictures/window", 60, 60, []), [red, green, blue, green]);
  // The quarters are 30 by 30. The part spans x 10 to 50 and y 20 to 45, which leaves 20 by 10 of
  // red, 20 by 15 of blue below it and 20 by 25 of green on the right.
  const part = { x: 10, y: 20, width: 40, height: 25 };
  run(show({ graphic: { name: "window" } }), ["gs.CropPicture", { number: 0, ...part }]);
  runFrames(4);
  expect([red, blue, green].map(drawnBounds)).toEqual([
    [100, 100, 20, 10],
    [100, 110, 20, 15],
    [120, 100, 20, 25],
  ]);
});

it("a picture plays the cells of an animation, and shows the whole image again when it ends", () => {
  const frameRange = { start: 0, end: 2 };
  const record = {
    index: "blink",
    name: "blink",
    graphic: { name: "stripes" },
    framesX: 3,
    framesY: 1,
    frameRange,
  };
  // Three cells share a duration of 30, so each lasts about 10 frames. With the four frames inside
  // `cell`, the samples fall at about frames 4, 14 and 23, well inside the first, second and third
  // cell.
  RecordManager.animations = { blink: { ...record, duration: 30 } as never };
  const play = { number: 0, position: { x: 100, y: 100 }, ...still };
  const cell = (...commands: Step[]) => rowColors(110, [110], ...commands)[0];
  const seen = [cell(["gs.PlayPictureAnimation", { ...play, animationId: "blink" }])];
  for (const frames of [6, 5]) {
    runFrames(frames);
    seen.push(cell());
  }
  expect(seen).toEqual([RED, GREEN, BLUE]);
  // Without an `animationId` the animation ends. Columns 130 and 150 show stripes only if the
  // picture has its full width again, since a cell is 20 pixels wide.
  expect(rowColors(110, [110, 130, 150], ["gs.PlayPictureAnimation", play])).toEqual([RED, GREEN, BLUE]);
});

it("the stage zooms and rotates about its centre, pans and is tinted", () => {
  const [red, green, blue] = [new Color(255, 0, 0), new Color(0, 255, 0), new Color(0, 0, 255)];
  paintQuarters(addTestPicture("Graphics/Pictures/window", 60, 60, []), [red, green, blue, blue]);
  /** Runs commands and returns the position and size of the red quarter on the screen. */
  const redArea = (...commands: Step[]): number[] | null => {
    run(...commands);
    runFrames(4);
    return drawnBounds(red);
  };
  // The 60 by 60 picture is centred on (640, 360), so the red quarter touches the centre with its
  // lower right corner.
  const centered = { position: { x: 610, y: 330 }, viewport: { type: "scene" }, zOrder: 100 };
  expect(redArea(show({ ...centered, graphic: { name: "window" } }))).toEqual([610, 330, 30, 30]);
  // The quarter starts 30 pixels left of and above the centre. Zoom makes that 60 and 90, which
  // gives 640 - 60 = 580 and 360 - 90 = 270.
  expect(redArea(["gs.ZoomScreen", { zooming: { x: 200, y: 300 }, ...still }])).toEqual([580, 270, 60, 90]);
  // Panning moves the content the opposite way, scaled by the zoom: 580 - 20 * 2 = 540 and 270 -
  // 10 * 3 = 240.
  expect(redArea(["gs.PanScreen", { position: { x: 20, y: 10 }, ...still }])).toEqual([540, 240, 60, 90]);
  const home: Step = ["gs.PanScreen", { position: { x: 0, y: 0 }, ...still }];
  const turn = { direction: 0, speed: 18000, duration: 1, easing: still.easing };
  // The pan is reset first, so that the half turn alone carries the quarter to the other side of
  // the centre.
  expect(redArea(home, ["gs.RotateScreen", turn])).toEqual([640, 360, 60, 90]);
  run(["gs.TintScreen", { tone: { red: -255, green: 0, blue: 255, grey: 0 }, ...still }]);
  runFrames(4);
  // This point lies inside the turned red quarter, where the tone removes red and adds blue.
  expect(drawnColor(650, 370)).toEqual(BLUE);
});

it.each([
  ["a frame", { type: 2, frame: { thickness: 20, cornerSize: 20 } }, RED],
  ["a bar", { type: 3, threePartImage: { orientation: 0 } }, RED],
  ["a colour", { type: 4, quad: { color: { red: 0, green: 0, blue: 255, alpha: 255 } } }, BLUE],
])("%s on the stage pans with it", (_name, visual, color) => {
  const command = show({ visual, size: { type: 1, width: 60, height: 60 }, viewport: { type: "scene" } });
  const pan: Step = ["gs.PanScreen", { position: { x: -200, y: 0 }, ...still }];
  // The calls run in order, so the second row is sampled after the pan has moved the picture from
  // column 100 to column 300.
  expect([rowColors(110, [105, 305], command), rowColors(110, [105, 305], pan)]).toEqual([
    [color, BLACK],
    [BLACK, color],
  ]);
  // The stored pan has the opposite sign of the command's position.
  expect(stage.interpreter.settings.screen.pan.x).toBe(200);
});

it("a transition uses its own mask and times or, for locked fields, those of scene changes", () => {
  const mask = addTestPicture("Graphics/Masks/clouds", 60, 60, [Color.WHITE]);
  const transition = vi.spyOn(Graphics, "transition");
  const fieldFlags = { graphic: 1, vague: 1, duration: 1 };
  run(["gs.ChangeTransition", { graphic: { name: "clouds" }, vague: 40, duration: 9 }]);
  // The first pass locks nothing and keeps the command's own values; the second locks all three
  // fields and takes those set by "gs.ChangeTransition".
  for (const flags of [{}, fieldFlags])
    run(["gs.ScreenTransition", { graphic: null, vague: 5, duration: 2, fieldFlags: flags }]);
  expect(transition.mock.calls).toEqual([
    [2, null, 5],
    [9, mask, 40],
  ]);
});

it("a frozen screen stays visible until a transition shows the new one", () => {
  expect(rowColors(110, [110], show({}))).toEqual([RED]);
  expect(rowColors(110, [110], ["gs.FreezeScreen"], ["gs.ErasePicture", { number: 0, ...still }])).toEqual([
    RED,
  ]);
  // The picture is already gone from the stage, so the red pixel above comes from the frozen
  // image.
  expect(stage.pictures[0]).toBeNull();
  expect(countBlockedFrames(["gs.ScreenTransition", { duration: 20 }])).toBe(21);
  expect([rowColors(110, [110]), Graphics.frozen]).toEqual([[BLACK], false]);
});
