import { beforeEach, expect, it, vi } from "vitest";
import { startFrameLoop } from "./frameLoop";

let waiting: FrameRequestCallback[] = [];
let timestamp = 0;
vi.stubGlobal("requestAnimationFrame", (callback: FrameRequestCallback) => waiting.push(callback));
// No frame of the game takes any time.
vi.spyOn(performance, "now").mockReturnValue(0);

/** The display comes to its next frame, so many milliseconds after the last one. */
function display(elapsed = 1000 / 60): void {
  timestamp += elapsed;
  const callbacks = waiting;
  waiting = [];
  for (const callback of callbacks) callback(timestamp);
}

const owner = { paused: false, stopped: false };
const runFrame = vi.fn<() => void>();

beforeEach(() => {
  waiting = [];
  owner.stopped = false;
  runFrame.mockReset();
});

it("is one, however often it is stopped and started", () => {
  for (let round = 0; round < 3; round++) {
    owner.stopped = true;
    owner.stopped = false;
    startFrameLoop(owner, runFrame);
  }
  for (let frame = 0; frame < 5; frame++) display();
  expect(runFrame).toHaveBeenCalledTimes(5);
});

it("goes on after a frame that failed", () => {
  const report = vi.spyOn(console, "error").mockImplementation(() => {});
  runFrame.mockImplementationOnce(() => {
    throw new Error("a broken frame");
  });
  startFrameLoop(owner, runFrame);
  display();
  display();
  expect(runFrame).toHaveBeenCalledTimes(2);
  expect(report.mock.calls).toEqual([[new Error("a broken frame")]]);
});

it.each([
  ["a loop that goes on", 2, () => {}],
  ["a loop that its first frame stops", 1, () => Object.assign(owner, { stopped: true })],
  ["a loop that its first frame replaces", 1, () => startFrameLoop(owner, () => {})],
])("%s has %i in a long frame of the display", (_loop, frames, act) => {
  startFrameLoop(owner, runFrame);
  display();
  runFrame.mockReset().mockImplementationOnce(act);
  display(1000 / 30);
  expect(runFrame).toHaveBeenCalledTimes(frames);
});
