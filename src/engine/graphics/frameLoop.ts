import { $PARAMS } from "../../services";
import { FramePacer } from "./FramePacer";
import { isScreenCovered, onNextFrame } from "./nextFrame";

/** What may hold a frame loop up: `paused` skips frames outside an editor's preview, `stopped` ends the loop. */
interface LoopOwner {
  paused: boolean;
  stopped: boolean;
}

/** A device that needs longer for a frame is slow by itself, and gets no second one. */
const CATCH_UP_LIMIT_MS = 8;

/** A loop that was stopped and started again within one frame of the display would go on beside the new one. */
let newestLoop = 0;

/**
 * Calls back for every frame of the game, at most sixty times a second, and ends any loop before it. A frame that fails
 * does not end the loop.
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
