import { describe, expect, it } from "vitest";
import { FramePacer } from "./FramePacer";

const SECONDS = 10;

/** Ten seconds on a display that misses one frame in so many (0: none) and tells its times now early, now late. */
function play(displayRate: number, missed = 0, jitterMs = 0): { frames: number; furthestApart: number } {
  const gate = new FramePacer();
  let frames = 0;
  const aheadOfClock: number[] = [];
  for (let i = 0; i < SECONDS * displayRate; i++) {
    if (missed && i % missed === missed - 1) continue;
    const seconds = i / displayRate;
    frames += gate.consumeDueFrames(seconds * 1000 + (i % 2 ? jitterMs : -jitterMs));
    aheadOfClock.push(frames - seconds * 60);
  }
  return { frames, furthestApart: Math.max(...aheadOfClock) - Math.min(...aheadOfClock) };
}

describe("the frame gate", () => {
  it.each([
    [30, 0],
    [40, 0],
    [45, 0],
    [50, 0],
    [60, 0],
    [60, 7],
    [72, 0],
    [72, 5],
    [75, 0],
    [90, 0],
    [90, 2],
    [90, 3],
    [120, 0],
    [120, 2],
    [120, 3],
    [144, 0],
    [144, 3],
  ])("has sixty a second, evenly spread, at %s Hz with one frame in %s missed", (rate, missed) => {
    const { frames, furthestApart } = play(rate, missed);
    expect(Math.abs(frames - 60 * SECONDS)).toBeLessThanOrEqual(2);
    // What moves is never a whole frame away from where it is to be.
    expect(furthestApart).toBeLessThan(0.95);
  });

  it.each([59.94, 60, 61])("shows one with each frame of a display of %s Hz, early or late", (rate) => {
    expect(play(rate, 0, 0.8).frames).toBe(Math.ceil(rate * SECONDS));
  });

  it("begins with one frame after a pause", () => {
    const gate = new FramePacer();
    expect([0, 1000, 1016, 6000].map((time) => gate.consumeDueFrames(time))).toEqual([1, 1, 1, 1]);
  });
});
