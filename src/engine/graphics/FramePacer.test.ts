import { describe, expect, it } from "vitest";
import { FramePacer } from "./FramePacer";

const SECONDS = 10;

/**
 * Simulates ten seconds on a display that drops every `missed`th frame (0: none). `jitterMs` makes the timestamps
 * alternately early and late.
 */
function simulateDisplay(
  displayRate: number,
  missed = 0,
  jitterMs = 0,
): { frames: number; deviation: number } {
  const pacer = new FramePacer();
  let frames = 0;
  const leads: number[] = [];
  for (let i = 0; i < SECONDS * displayRate; i++) {
    if (missed && i % missed === missed - 1) continue;
    const seconds = i / displayRate;
    frames += pacer.consumeDueFrames(seconds * 1000 + (i % 2 ? jitterMs : -jitterMs));
    leads.push(frames - seconds * 60);
  }
  return { frames, deviation: Math.max(...leads) - Math.min(...leads) };
}

describe("the frame pacer", () => {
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
  ])(
    "runs 60 evenly spaced frames a second at %s Hz if one display frame in %s is dropped",
    (rate, missed) => {
      const { frames, deviation } = simulateDisplay(rate, missed);
      expect(Math.abs(frames - 60 * SECONDS)).toBeLessThanOrEqual(2);
      // At a deviation of one frame from an exact 60 Hz clock, moving objects would jitter.
      expect(deviation).toBeLessThan(0.95);
    },
  );

  it.each([59.94, 60, 61])(
    "runs one frame per display frame at %s Hz, even with uneven timestamps",
    (rate) => {
      expect(simulateDisplay(rate, 0, 0.8).frames).toBe(Math.ceil(rate * SECONDS));
    },
  );

  it("runs a single frame after a pause", () => {
    const pacer = new FramePacer();
    expect([0, 1000, 1016, 6000].map((time) => pacer.consumeDueFrames(time))).toEqual([1, 1, 1, 1]);
  });
});
