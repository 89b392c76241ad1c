/*
 * Tests the frame loop against a simulated display. Requested callbacks wait in a queue until
 * `showDisplayFrame` advances the timestamp and runs them, so each test decides when a frame comes
 * and how long it lasts. The loop's owner and the mocked game frame are shared, and reset before
 * each test.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { startFrameLoop } from "./frameLoop";

let frameCallbacks: FrameRequestCallback[] = [];
let timestamp = 0;
vi.stubGlobal("requestAnimationFrame", (callback: FrameRequestCallback) => frameCallbacks.push(callback));
// Stops the clock, so that game frames take no time.
vi.spyOn(performance, "now").mockReturnValue(0);

/** Simulates the next frame of the display, `elapsed` milliseconds after the last one. */
function showDisplayFrame(elapsed = 1000 / 60): void {
  timestamp += elapsed;
  const callbacks = frameCallbacks;
  // Empties the queue first, because a running callback requests the next frame; that request must
  // wait for the next call.
  frameCallbacks = [];
  for (const callback of callbacks) callback(timestamp);
}

const owner = { paused: false, stopped: false };
const runFrame = vi.fn<() => void>();

beforeEach(() => {
  // Drops requests of the previous test's loops, which would otherwise run on.
  frameCallbacks = [];
  owner.stopped = false;
  runFrame.mockReset();
});

it("a frame loop that is stopped and restarted several times runs only once", () => {
  for (let round = 0; round < 3; round++) {
    // `stopped` is false again before any older loop checks it, so only the newest-loop rule
    // prevents 15 calls.
    owner.stopped = true;
    owner.stopped = false;
    startFrameLoop(owner, runFrame);
  }
  for (let frame = 0; frame < 5; frame++) showDisplayFrame();
  expect(runFrame).toHaveBeenCalledTimes(5);
});

it("a frame loop logs an error of a frame and continues", () => {
  const report = vi.spyOn(console, "error").mockImplementation(() => {});
  runFrame.mockImplementationOnce(() => {
    throw new Error("a broken frame");
  });
  startFrameLoop(owner, runFrame);
  showDisplayFrame();
  showDisplayFrame();
  expect(runFrame).toHaveBeenCalledTimes(2);
  expect(report.mock.calls).toEqual([[new Error("a broken frame")]]);
});

it.each([
  ["a running loop", 2, () => {}],
  ["a loop that its first game frame stops", 1, () => Object.assign(owner, { stopped: true })],
  ["a loop that its first game frame restarts", 1, () => startFrameLoop(owner, runFrame)],
  ["a loop next to that of another callback", 2, () => startFrameLoop(owner, () => {})],
])("%s runs %i game frames in a long display frame", (_loop, frames, act) => {
  startFrameLoop(owner, runFrame);
  showDisplayFrame();
  runFrame.mockReset().mockImplementationOnce(act);
  // Lasts two game frames of 1/60 second; `act` runs within the first.
  showDisplayFrame(1000 / 30);
  expect(runFrame).toHaveBeenCalledTimes(frames);
});
