import { $PARAMS } from "../../services";
import { FramePacer } from "./FramePacer";
import { isScreenCovered, onNextFrame } from "./nextFrame";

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

/** Id of the newest loop. Older loops end; otherwise a quick stop and restart would leave two loops running. */
let newestLoop = 0;

/**
 * Calls `callback` for every game frame: about 60 times per second or, while the host page covers the screen, as often
 * as possible to shorten the start-up. Ends any earlier loop. Errors of `callback` are logged and do not end the loop.
 */
export function startFrameLoop(owner: LoopOwner, callback: (timestamp: number) => void): void {
  const loop = ++newestLoop;
  const pacer = new FramePacer();
  const hasEnded = (): boolean => owner.stopped || loop !== newestLoop;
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

function callAndLogErrors(callback: (timestamp: number) => void, timestamp: number): void {
  try {
    callback(timestamp);
  } catch (error) {
    console.error(error);
  }
}
