/*
 * Checks the timing of animations, the values of the curves and the lookup of curves. The timing
 * tests step an `Easing` frame by frame, while the curve tests call its `func` directly with time,
 * start, distance and duration.
 */
import { describe, expect, it } from "vitest";
import { Easing } from "./Easing";
import { Easings } from "./Easings";

const curves = Easings.BY_INDEX.flatMap((row, kind) =>
  row.map((pair, direction) => ({ pair, kind, direction })),
);

describe("Easing", () => {
  it("an animation of 4 frames takes 5 updates, from the start to the end", () => {
    const easing = new Easing();
    easing.startValue(0, 100, 4);
    const values: number[] = [];
    // The updates use the times 0 to 4. The fifth then raises the time to 5, above the duration,
    // which clears `isRunning`.
    while (easing.isRunning) {
      easing.updateValue();
      values.push(easing.value);
    }
    expect(values).toEqual([0, 25, 50, 75, 100]);
  });

  it("an endless move starts where the last move ended", () => {
    const easing = new Easing();
    // The duration of 0 becomes 1, so the first update gives the start and the second the end.
    easing.start(0, 0, 10, 20, 0);
    easing.updatePosition();
    easing.updatePosition();
    expect([easing.x, easing.y, easing.isRunning]).toEqual([10, 20, false]);
    // `startEndless` leaves `x` and `y` as they are, so one update gives 10 + 2 and 20 - 1.
    easing.startEndless(2, -1);
    easing.updatePosition();
    expect([easing.x, easing.y, easing.isRunning]).toEqual([12, 19, true]);
  });

  it.each(curves)("curve $kind/$direction begins at the start and finishes at the end", ({ pair }) => {
    const easing = new Easing(pair);
    // The exponential curves miss the start or the end by up to 1/1024 of the distance: here, by 1.
    const isClose = (value: number, expected: number): boolean => Math.abs(value - expected) < 1.1;
    expect(isClose(easing.func(0, 50, 1024, 10), 50)).toBe(true);
    expect(isClose(easing.func(10, 50, 1024, 10), 1074)).toBe(true);
  });

  it.each([
    ["quad_out", 0.75],
    ["quad_in", 0.25],
    ["cubic_in", 0.125],
    ["sine_out", Math.SQRT1_2],
    ["expo_out", 1 - 1 / 32],
    ["bounce_out", 0.765625],
    ["back_in", -0.0876975],
    ["elastic_out", 1.015625],
  ])("the progress of %s is %f after half of the duration", (name, expected) => {
    // An unknown name would give undefined, which `Easing` replaces with the linear curve; its 0.5
    // matches none of the values above.
    const easing = new Easing(Easings.fromString(name));
    // With start 0 and distance 1, the result is the progress itself.
    expect(easing.func(5, 0, 1, 10)).toBeCloseTo(expected, 6);
  });

  it("easings are found by numbers, record and name", () => {
    expect(Easings.fromObject({ type: 3, inOut: 1 })).toEqual([3, 1]);
    expect(Easings.fromObject({ type: 0, inOut: 2 })).toEqual([0, 0]);
    expect(Easings.functionOf({ type: 3, inOut: 1 })).toBe(Easings.functionOf([3, 1]));
    expect(Easings.fromString("quad_inout")).toEqual([1, 2]);
    expect(Easings.fromString("")).toEqual([0, 0]);
    expect(Easings.fromString("quadratic_in")).toBeUndefined();
  });
});
