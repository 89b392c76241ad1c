import { $PARAMS } from "../../services";
import { FrameGate } from "./FrameGate";
import { isScreenCovered, onNextFrame } from "./nextFrame";

/** What may hold a frame loop up: `paused` skips frames outside an editor's preview, `stopped` ends the loop. */
interface LoopOwner {
  paused: boolean;
  stopped: boolean;
}

/** A device that needs longer for a frame is slow by itself, and gets no second one. */
const MOST_FOR_ANOTHER_MS = 8;

/** A loop that was stopped and started again within one frame of the display would go on beside the new one. */
let newestLoop = 0;

/**
 * Calls back for every frame of the game, at most sixty times a second, and ends any loop before it. A frame that fails
 * does not end the loop.
 */
export function startFrameLoop(owner: LoopOwner, callback: (timestamp: number) => void): void {
  const loop = ++newestLoop;
  const gate = new FrameGate();
  const hasEnded = (): boolean => owner.stopped || loop !== newestLoop;
  const next = (timestamp: number): void => {
    if (hasEnded()) return;
    onNextFrame(next);
    if (owner.paused && !$PARAMS.preview) return;
    const start = performance.now();
    let due = isScreenCovered() ? 1 : gate.framesDue(timestamp);
    for (; due > 0 && !hasEnded() && performance.now() - start < MOST_FOR_ANOTHER_MS; due--)
      runSafely(callback, timestamp);
  };
  onNextFrame(next);
}

function runSafely(callback: (timestamp: number) => void, timestamp: number): void {
  try {
    callback(timestamp);
  } catch (error) {
    console.error(error);
  }
}
