import { $PARAMS } from "../../services";
import { FramePacer } from "./FramePacer";
import { isScreenCovered, onNextFrame } from "./nextFrame";

type FrameCallback = (timestamp: number) => void;

/** State that the frame loop checks: `stopped` ends the loop, `paused` skips frames except in an editor's preview. */
interface LoopOwner {
  paused: boolean;
  stopped: boolean;
}

/**
 * Time limit for running several game frames in one display frame. On slow devices, the remaining game frames are
 * skipped.
 */
const CATCH_UP_LIMIT_MS = 8;

/**
 * Newest loop of each callback, identified by its pacer. Older loops end; otherwise a quick stop and restart would leave
 * two loops running.
 */
const newestLoops = new WeakMap<FrameCallback, FramePacer>();

/**
 * Calls `callback` for every game frame: about 60 times per second or, while the host page covers the screen, as often
 * as possible to shorten the start-up. Ends any earlier loop of the same callback. Errors of `callback` are logged and
 * do not end the loop.
 */
export function startFrameLoop(owner: LoopOwner, callback: FrameCallback): void {
  const pacer = new FramePacer();
  newestLoops.set(callback, pacer);
  const hasEnded = (): boolean => owner.stopped || newestLoops.get(callback) !== pacer;
  const runDisplayFrame = (timestamp: number): void => {
    if (hasEnded()) return;
    onNextFrame(runDisplayFrame);
    if (owner.paused && !$PARAMS.preview) return;
    const start = performance.now();
    let due = isScreenCovered() ? 1 : pacer.consumeDueFrames(timestamp);
    for (; due > 0 && !hasEnded() && performance.now() - start < CATCH_UP_LIMIT_MS; due--)
      callAndLogErrors(callback, timestamp);
  };
  onNextFrame(runDisplayFrame);
}

function callAndLogErrors(callback: FrameCallback, timestamp: number): void {
  try {
    callback(timestamp);
  } catch (error) {
    console.error(error);
  }
}
