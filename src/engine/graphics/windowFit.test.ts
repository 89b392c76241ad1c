import { afterEach, expect, it, vi } from "vitest";
import { fitIntoWindow, type ScaledScreen } from "./windowFit";

afterEach(() => vi.unstubAllGlobals());

const RATIOS = [1, 1.5, 2, 2.625, 3];

it.each([
  { name: "wide", widthOf: (height: number) => height * 2 + 1 },
  { name: "proportioned like the canvas", widthOf: (height: number) => (height * 16) / 9 },
  { name: "in portrait format", widthOf: (height: number) => Math.floor(height / 2) },
])("the canvas fills and is centred in windows of every height that are $name", ({ widthOf }) => {
  const misfits: string[] = [];
  for (let height = 300; height <= 1200; height++) {
    for (const ratio of RATIOS) {
      vi.stubGlobal("devicePixelRatio", ratio);
      const width = Math.floor(widthOf(height));
      if (!fillsAndIsCentred(width, height)) misfits.push(`${width} x ${height} at ${ratio}`);
    }
  }
  expect(misfits).toEqual([]);
});

/** Whether the canvas fills the window along one axis and is centred along the other, except for rounding. */
function fillsAndIsCentred(windowWidth: number, windowHeight: number): boolean {
  const style: Record<string, string> = {};
  const screen = { width: 1280, height: 720, keepRatio: true, canvas: { style } } as unknown as ScaledScreen;
  fitIntoWindow(screen, windowWidth, windowHeight);
  const [left, top, width, height] = ["left", "top", "width", "height"].map((side) =>
    parseFloat(style[side]),
  );
  // The canvas is rounded to whole device pixels, so it may be half a device pixel longer or shorter than the window.
  const fills = (windowLength: number, start: number, length: number): boolean =>
    start === 0 && Math.abs(length - windowLength) <= 0.501 / devicePixelRatio;
  const isCentred = (windowLength: number, start: number, length: number): boolean =>
    start >= 0 && Math.abs((windowLength - length) / 2 - start) < 1.5;
  return (
    (fills(windowWidth, left, width) && isCentred(windowHeight, top, height)) ||
    (fills(windowHeight, top, height) && isCentred(windowWidth, left, width))
  );
}
