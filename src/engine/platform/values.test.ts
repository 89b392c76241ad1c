/*
 * Checks the value types `Rect`, `Color` and `Tone` through their constructors, setters and
 * conversions. The cases concentrate on omitted, null and zero input and on results at an edge.
 * Most results are spread into plain objects, so the expected names must be own enumerable fields
 * of the instance.
 */
import { describe, expect, it } from "vitest";
import { Color } from "./Color";
import { Rect } from "./Rect";
import { Tone } from "./Tone";

describe("Rect", () => {
  const changeRect = (
    rect: Rect,
    method: "expand" | "shrink",
    area: [number, number, number, number],
  ): Rect => {
    rect[method](...area);
    return rect;
  };

  it("the constructor changes a size of 0 to 1, but `set` keeps it", () => {
    expect(new Rect(5, 5, 0, 0)).toEqual(new Rect(5, 5, 1, 1));
    const rect = new Rect();
    rect.set(5, 5, 0, 0);
    expect({ ...rect }).toEqual({ x: 5, y: 5, width: 0, height: 0 });
  });

  it("expand and shrink use the previous edges", () => {
    // The edges are 10 to 20 and 0 to 10. Adding 0 to 5 gives 0 to 20 across, so the width is 20.
    // If `x` were overwritten before the right edge is computed, the result would be 10.
    expect({ ...changeRect(new Rect(10, 0, 10, 10), "expand", [0, 0, 5, 5]) }).toEqual({
      x: 0,
      y: 0,
      width: 20,
      height: 10,
    });
    // A rectangle of four times -1 counts as empty: the result is the added area alone and does
    // not reach back to -1.
    expect({ ...changeRect(new Rect(-1, -1, -1, -1), "expand", [3, 4, 5, 6]) }).toEqual({
      x: 3,
      y: 4,
      width: 5,
      height: 6,
    });
    expect({ ...changeRect(new Rect(0, 0, 10, 10), "shrink", [5, 5, 20, 20]) }).toEqual({
      x: 5,
      y: 5,
      width: 5,
      height: 5,
    });
    // Without overlap, the left edge 20 lies beyond the right edge 10, and the size becomes 0
    // instead of -10.
    expect({ ...changeRect(new Rect(0, 0, 10, 10), "shrink", [20, 20, 5, 5]) }).toMatchObject({
      width: 0,
      height: 0,
    });
  });

  it("a rectangle contains only its left and top edges, and intersects what it touches", () => {
    const rect = new Rect(5, 0, 20, 10);
    const points = [
      [5, 0],
      [24.5, 9.5],
      [25, 5],
    ] as const;
    expect(points.map(([x, y]) => rect.contains(x, y))).toEqual([true, true, false]);
    expect(points.map(([x, y]) => Rect.contains(rect, x, y))).toEqual([true, true, false]);
    expect([rect.intersect(25, 0, 5, 5), rect.intersect(25.1, 0, 5, 5)]).toEqual([true, false]);
  });

  it.each([
    [-90, 100, 200],
    [30, 223, 187],
  ])("a rectangle of 200 by 100 that is rotated by %i degrees covers %i by %i", (degrees, width, height) => {
    // For 30 degrees, the width is 200 · 0.866 + 100 · 0.5 = 223.2 and the height is 200 · 0.5 +
    // 100 · 0.866 = 186.6, hence 223 and 187 after rounding.
    const covered = new Rect(7, 8, 200, 100).rotate(degrees);
    covered.round();
    expect({ ...covered }).toEqual({ x: 7, y: 8, width, height });
  });
});

describe("Color", () => {
  it("an omitted alpha is unchanged", () => {
    const color = new Color(10, 20, 30);
    expect(color.alpha).toBe(255);
    color.alpha = 40;
    color.set(1, 2, 3);
    expect({ ...color }).toEqual({ red: 1, green: 2, blue: 3, alpha: 40 });
    color.setFromObject({ red: 5 });
    expect({ ...color }).toEqual({ red: 5, green: 2, blue: 3, alpha: 40 });
    expect([new Color(null), new Color()]).toEqual([Color.WHITE, Color.WHITE]);
    expect({ ...new Color({ blue: 3 }) }).toEqual({ red: 0, green: 0, blue: 3, alpha: 255 });
  });

  it.each([
    [255, 0, 128],
    [0, 200, 10],
    [100, 100, 100],
    [3, 7, 250],
  ])("%i, %i, %i is converted to hue, saturation and lightness, and back", (red, green, blue) => {
    const { h, s, l } = Color.rgbToHsl(red, green, blue);
    // For 255, 0, 128 the usual hue formula starts with (0 - 128) / 255, which is negative and
    // must be wrapped around. For equal channels it would divide 0 by 0, and NaN fails here too.
    expect(h).toBeGreaterThanOrEqual(0);
    const { r, g, b } = Color.hslToRgb(h, s, l);
    for (const [actual, expected] of [
      [r, red],
      [g, green],
      [b, blue],
    ]) {
      expect(Math.abs(actual - expected)).toBeLessThanOrEqual(1);
    }
  });
});

it("a tone copies another one, and `grey` replaces its grey", () => {
  const tone = new Tone(-68, 1, 2, 3);
  expect({ ...new Tone(tone) }).toEqual({ red: -68, green: 1, blue: 2, grey: 3 });
  expect(new Tone(null)).toEqual(Tone.NORMAL);
  expect({ ...new Tone({ grey: 3 }) }).toEqual({ red: 0, green: 0, blue: 0, grey: 3 });
  expect({ ...new Tone(tone, 100) }).toEqual({ red: -68, green: 1, blue: 2, grey: 100 });
});
