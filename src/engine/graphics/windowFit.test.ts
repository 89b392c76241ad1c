import { afterEach, expect, it, vi } from "vitest";
import { fitIntoWindow, type ScaledScreen } from "./windowFit";

afterEach(() => vi.unstubAllGlobals());

const RATIOS = [1, 1.5, 2, 2.625, 3];

it.each([
  { name: "wide", widthOf: (height: number) => height * 2 + 1 },
  { name: "as wide as the picture", widthOf: (height: number) => (height * 16) / 9 },
  { name: "upright", widthOf: (height: number) => Math.floor(height / 2) },
])("fits into the middle of windows of every height that are $name", ({ widthOf }) => {
  const misfits: string[] = [];
  for (let height = 300; height <= 1200; height++) {
    for (const ratio of RATIOS) {
      vi.stubGlobal("devicePixelRatio", ratio);
      const width = Math.floor(widthOf(height));
      if (!fits(width, height)) misfits.push(`${width} x ${height} at ${ratio}`);
    }
  }
  expect(misfits).toEqual([]);
});

/** Whether the picture fills one side of the window, and stands in the middle of the other up to a pixel. */
function fits(windowWidth: number, windowHeight: number): boolean {
  const style: Record<string, string> = {};
  const screen = { width: 1280, height: 720, keepRatio: true, canvas: { style } } as unknown as ScaledScreen;
  fitIntoWindow(screen, windowWidth, windowHeight);
  const [left, top, width, height] = ["left", "top", "width", "height"].map((side) =>
    parseFloat(style[side]),
  );
  // A window need not end at a whole pixel of the device.
  const fills = (room: number, start: number, length: number): boolean =>
    start === 0 && Math.abs(length - room) <= 0.501 / devicePixelRatio;
  const isCentred = (room: number, start: number, length: number): boolean =>
    start >= 0 && Math.abs((room - length) / 2 - start) < 1.5;
  return (
    (fills(windowWidth, left, width) && isCentred(windowHeight, top, height)) ||
    (fills(windowHeight, top, height) && isCentred(windowWidth, left, width))
  );
}
