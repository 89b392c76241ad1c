/*
 * Runs the timer objects frame by frame, without a screen, and checks the displayed time and the
 * events. One call of `update` stands for one frame, and 60 frames make a second.
 */
import { expect, it } from "vitest";
import { Object_IntervalTimer } from "../objects/Object_IntervalTimer";
import { Object_Timer } from "../objects/Object_Timer";

function updateTimes(object: { update(): void }, count: number): void {
  for (let frame = 0; frame < count; frame++) object.update();
}

it("a timer counts down by the second and emits finish once", () => {
  const timer = new Object_Timer();
  let finished = 0;
  timer.events.on("finish", () => finished++);
  // 65 seconds are shown as 1:05. The display changes to 1:04 at update 32, about half a second
  // in, and 0:00 is reached by update 3900 without `finish`, which follows within the next 5
  // updates.
  Object.assign(timer.behavior, { minutes: 0, seconds: 65 });
  timer.behavior.start();
  const displayedTime = (): number[] => [timer.behavior.minutes, timer.behavior.seconds];
  updateTimes(timer, 31);
  expect(displayedTime()).toEqual([1, 5]);
  updateTimes(timer, 1);
  expect(displayedTime()).toEqual([1, 4]);
  updateTimes(timer, 65 * 60 - 32);
  expect([...displayedTime(), finished]).toEqual([0, 0, 0]);
  updateTimes(timer, 5);
  expect([finished, timer.behavior.isRunning]).toEqual([1, false]);
});

it("a stopwatch counts up, each time from 0", () => {
  const timer = new Object_Timer();
  timer.stopWatch = true;
  timer.behavior.start();
  updateTimes(timer, 3571);
  expect([timer.behavior.minutes, timer.behavior.seconds]).toEqual([1, 0]);
  // Starts again without a reset. If the count went on from 1:00, the 60 updates below would not
  // give 0:01.
  timer.behavior.start();
  updateTimes(timer, 60);
  expect([timer.behavior.minutes, timer.behavior.seconds]).toEqual([0, 1]);
});

it("an interval timer emits elapsed at every interval, and does not count frames while it is paused", () => {
  const timer = new Object_IntervalTimer();
  const frames: number[] = [];
  let frame = 0;
  timer.events.on("elapsed", ({ sender }) => {
    expect(sender).toBe(timer);
    frames.push(frame);
  });
  timer.behavior.interval = 60;
  timer.behavior.start();
  // Updates 101 to 140 are paused, so the second interval ends at 120 + 40 = 160. The third would
  // end at 220, after the loop.
  for (frame = 1; frame <= 200; frame++) {
    if (frame === 101) timer.behavior.pause();
    if (frame === 141) timer.behavior.resume();
    timer.update();
  }
  expect(frames).toEqual([60, 160]);
});
