/*
 * Sends simulated touches to scrollable controls and checks the scroll offset and the row presses
 * that reach `scene`. Most tests build a list of 60 rows, make a gesture and then run frames until
 * a glide has ended. The last one works through a scroll bar.
 */
import { beforeEach, expect, it, vi } from "vitest";
import {
  createControl,
  drag,
  flick,
  holdPointer,
  openTestInterface,
  releasePointer,
  runFrame,
  tap,
} from "../../../tests/testInterface";
import type { Object_UIElement } from "../framework/Object_UIElement";

const scene = { press: vi.fn() };

beforeEach(() => {
  // All tests share `scene`, so calls counted in one test would otherwise carry over to the next.
  scene.press.mockReset();
  openTestInterface(scene);
});

const ROW = { type: "ui.Panel", frame: [0, 0, 150, 100], action: { name: "press" } };

function openList(rows: number): Object_UIElement {
  const controls = Array.from({ length: rows }, () => ROW);
  const list = createControl({
    type: "ui.StackLayout",
    orientation: "vertical",
    frame: [0, 0, 200, 400],
    scrollable: true,
    controls,
  });
  runFrame();
  return list;
}

/** Returns the scroll offset of the list now and after each of the next 100 frames. */
function recordOffsets(list: Object_UIElement): number[] {
  const offsets = [list.scrollOffsetY ?? 0];
  for (let frame = 0; frame < 100; frame++) {
    runFrame();
    offsets.push(list.scrollOffsetY ?? 0);
  }
  return offsets;
}

it("after a flick, a list glides on with decreasing speed and stops at its end", () => {
  const list = openList(60);
  flick([100, 300], [100, 220]);
  const offsets = recordOffsets(list);
  const steps = offsets.slice(1).map((offset, index) => offset - offsets[index]!);
  // The finger itself moves the list by only 80 pixels; the rest must come from the glide.
  expect(offsets.at(-1)).toBeGreaterThan(400);
  // A step may be larger than the one before only up to 20 pixels, and no step may go backwards.
  expect(steps.every((step, index) => step >= 0 && step <= Math.max(20, steps[index - 1] ?? 0))).toBe(true);
  expect(steps.at(-1)).toBe(0);
  flick([100, 200], [100, 380]);
  expect(recordOffsets(list).at(-1)).toBe(0);
});

it("a list does not glide on if the finger rested before it was lifted", () => {
  const list = openList(60);
  drag([100, 300], [100, 220]);
  expect(recordOffsets(list).at(-1)).toBe(80);
});

it("a list accepts a tap after a finger has dragged it back and forth between two pixels", () => {
  const list = openList(60);
  list.scrollOffsetY = 100.4;
  // These frames outlast `REST_FRAMES`, so the first drag sets the finger speed directly instead
  // of averaging it with an older one.
  recordOffsets(list);
  // If the moves come one frame apart, speeds of 20 and -20 average to 0. Without the check for
  // zero speed in `startGlide`, the 0.4 pixels left to the rounded target would give 3 * 0.4 / 0,
  // an endless glide that keeps the tap.
  for (const y of [300, 320, 300]) holdPointer(100, y);
  releasePointer();
  runFrame();
  tap(100, 100);
  expect(scene.press).toHaveBeenCalledOnce();
});

it("a tap on a gliding list only stops it; the next tap presses a row", () => {
  const list = openList(60);
  flick([100, 300], [100, 220]);
  for (let frame = 0; frame < 5; frame++) runFrame();
  tap(100, 100);
  const offset = list.scrollOffsetY;
  expect(offset).toBeGreaterThan(100);
  // `recordOffsets` runs first, so the press count also covers the 100 frames after the tap.
  expect([recordOffsets(list).at(-1), scene.press.mock.calls.length]).toEqual([offset, 0]);
  tap(100, 100);
  expect(scene.press).toHaveBeenCalledOnce();
});

it("a list that was removed while it was gliding does not keep taps and drags from the next one", () => {
  const removed = openList(60);
  flick([100, 300], [100, 220]);
  removed.dispose();
  const list = openList(60);
  tap(100, 100);
  expect(scene.press).toHaveBeenCalledOnce();
  // The rows are 150 pixels wide, so x = 175 touches the list beside them.
  drag([175, 300], [175, 220]);
  expect(list.scrollOffsetY).toBe(80);
});

it("the thumb of a scroll bar follows the finger that drags it, and moves to a tap on the bar", () => {
  const params = { dataField: 20, template: ROW };
  const view = createControl({ type: "ui.VerticalScrollView", frame: [0, 0, 200, 400], params });
  runFrame();
  const [bar, list] = view.controls as [Object_UIElement, Object_UIElement];
  // A fifth of the rows is visible: the thumb is 80 pixels high, and moving it by 1 pixel scrolls 5 pixels.
  drag([195, 75], [195, 95]);
  expect([bar.controls![0]!.dstRect.y, list.scrollOffsetY]).toEqual([20, 100]);
  tap(195, 240);
  runFrame();
  // The tap centres the thumb: its top moves to 240 - 40 = 200, and 200 * 5 = 1000.
  expect(list.scrollOffsetY).toBe(1000);
});
