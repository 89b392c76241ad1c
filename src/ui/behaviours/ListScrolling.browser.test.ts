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
  scene.press.mockReset();
  openTestInterface(scene);
});

const ROW = { type: "ui.Panel", frame: [0, 0, 200, 100], action: { name: "press" } };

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

/** Where the list is, frame by frame, until it rests. */
function watch(list: Object_UIElement): number[] {
  const places = [list.scrollOffsetY ?? 0];
  for (let frame = 0; frame < 100; frame++) {
    runFrame();
    places.push(list.scrollOffsetY ?? 0);
  }
  return places;
}

it("a list glides on after a flick, ever slower, and stops at its end", () => {
  const list = openList(60);
  flick([100, 300], [100, 220]);
  const places = watch(list);
  const steps = places.slice(1).map((place, index) => place - places[index]!);
  expect(places.at(-1)).toBeGreaterThan(400);
  expect(steps.every((step, index) => step >= 0 && step <= Math.max(20, steps[index - 1] ?? 0))).toBe(true);
  expect(steps.at(-1)).toBe(0);
  flick([100, 200], [100, 380]);
  expect(watch(list).at(-1)).toBe(0);
});

it("a list rests where a finger has rested that lets it go", () => {
  const list = openList(60);
  drag([100, 300], [100, 220]);
  expect(watch(list).at(-1)).toBe(80);
});

it("a list that a finger has pulled to and fro takes the next tap, also between two pixels", () => {
  const list = openList(60);
  list.scrollOffsetY = 100.4;
  watch(list);
  for (const y of [300, 320, 300]) holdPointer(100, y);
  releasePointer();
  runFrame();
  tap(100, 100);
  expect(scene.press).toHaveBeenCalledOnce();
});

it("a tap on a gliding list stops it and presses nothing; the next one does", () => {
  const list = openList(60);
  flick([100, 300], [100, 220]);
  for (let frame = 0; frame < 5; frame++) runFrame();
  tap(100, 100);
  const place = list.scrollOffsetY;
  expect(place).toBeGreaterThan(100);
  expect([watch(list).at(-1), scene.press.mock.calls.length]).toEqual([place, 0]);
  tap(100, 100);
  expect(scene.press).toHaveBeenCalledOnce();
});

it("the thumb of a list goes along from wherever it was seized, and comes to where its bar is tapped", () => {
  const params = { dataField: 20, template: ROW };
  const view = createControl({ type: "ui.VerticalScrollView", frame: [0, 0, 200, 400], params });
  runFrame();
  const [bar, list] = view.controls as [Object_UIElement, Object_UIElement];
  // A fifth of the rows is in view, so the thumb is 80 pixels high and has 320 to go for 1600.
  drag([195, 75], [195, 95]);
  expect([bar.controls![0]!.dstRect.y, list.scrollOffsetY]).toEqual([20, 100]);
  tap(195, 240);
  runFrame();
  expect(list.scrollOffsetY).toBe(1000);
});
