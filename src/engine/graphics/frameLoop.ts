import { $PARAMS } from "../../services";
import { FrameGate } from "./FrameGate";
import { isScreenCovered, onNextFrame } from "./nextFrame";

/** What may hold a frame loop up: `paused` skips frames outside an editor's preview, `stopped` ends the loop. */
interface LoopOwner {
  paused: boolean;
  stopped: boolean;
}

/** A loop that was stopped and started again within one frame of the display would go on beside the new one. */
let newestLoop = 0;

/**
 * Calls back for every frame of the game, at most sixty times a second, and ends any loop before it. A frame that fails
 * does not end the loop.
 */
export function startFrameLoop(owner: LoopOwner, callback: (timestamp: number) => void): void {
  const loop = ++newestLoop;
  const gate = new FrameGate();
  const next = (timestamp: number): void => {
    if (owner.stopped || loop !== newestLoop) return;
    onNextFrame(next);
    if (owner.paused && !$PARAMS.preview) return;
    if (!isScreenCovered() && !gate.isDue(timestamp)) return;
    try {
      callback(timestamp);
    } catch (error) {
      console.error(error);
    }
  };
  onNextFrame(next);
}
