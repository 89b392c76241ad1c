/*
 * Feeds `FrameGate` with the timestamps of simulated displays and checks how many game frames it
 * lets through, and how evenly.
 */
import { describe, expect, it } from "vitest";
import { FrameGate } from "./FrameGate";

function framesIn(seconds: number, displayRate: number, jitterMs = 0): number {
  const gate = new FrameGate();
  let frames = 0;
  for (let i = 0; i < seconds * displayRate; i++) {
    const jitter = i % 2 ? jitterMs : -jitterMs;
    frames += gate.framesDue((i * 1000) / displayRate + jitter);
  }
  return frames;
}

describe("the frame gate", () => {
  it.each([
    [30, 600],
    [59.94, 600],
    [60, 600],
    [61, 610],
    [75, 600],
    [90, 600],
    [120, 600],
    [144, 600],
  ])("at %s Hz lets %s frames through in ten seconds", (rate, expected) => {
    expect(Math.abs(framesIn(10, rate) - expected)).toBeLessThanOrEqual(1);
  });

  it("never skips on a 60 Hz display whose frames come a little early and late", () => {
    // Jitter alternates in sign, so intervals are about 16.07 and 17.27 ms. Both stay above the
    // gate's 16 ms limit, so each display frame counts.
    expect(framesIn(10, 60, 0.3)).toBe(600);
  });

  it("spreads the frames of a 90 Hz display evenly", () => {
    const gate = new FrameGate();
    const shown = Array.from({ length: 12 }, (_, i) => gate.framesDue((i * 1000) / 90));
    // Six display frames at 90 Hz last as long as four game frames.
    expect(shown.slice(3, 9).filter(Boolean)).toHaveLength(4);
  });
});
