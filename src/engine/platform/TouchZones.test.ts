/*
 * Checks which button `buttonAt` returns for points inside and outside the zones.
 */
import { expect, it } from "vitest";
import { buttonAt } from "./TouchZones";

// Columns are 100 pixels wide; pad rows start at y = 100, each 33.3 high.
it.each([
  [390, 10, "X"],
  [390, 190, "B"],
  [210, 10, "Y"],
  [210, 190, "A"],
  [110, 190, null],
  [10, 90, null],
  [50, 110, "UP"],
  [10, 150, "LEFT"],
  [90, 150, "RIGHT"],
  [50, 190, "DOWN"],
])("a touch at %i, %i in a window of 400 by 200 presses %s", (x, y, button) => {
  expect(buttonAt(x, y, 400, 200)).toBe(button);
});
