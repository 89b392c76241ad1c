import { CallBack, type NamedHandler } from "../engine/platform/CallBack";
import { activePreview } from "../runtime/parameters";
import { GameManager } from "../services";
import type { Flag } from "./Command";
import { Component_CommandValues, type Value } from "./Component_CommandValues";

interface CompletionParams {
  duration?: Value<number>;
  waitForCompletion?: Flag;
}

/** Pauses the commands of an interpreter for a time or until a callback. */
export abstract class Component_CommandWaits extends Component_CommandValues {
  /** Whether the commands wait for a time or a callback. Saved as `isWaiting`. */
  isPaused = false;
  /** Remaining frames of a timed wait; 0 for a wait without a time limit. */
  waitCounter = 0;
  /** Whether the wait gives the player time to decide, so that skipping must not shorten it. */
  isForPlayer = false;
  /** Tells waits apart, so that a late callback does not end another one. */
  waitNumber = 0;

  /** Pauses the commands until a jump, a callback or `endWaits`. */
  idle(): void {
    this.wait(0);
  }

  wait(frames: number): void {
    this.waitNumber++;
    this.isPaused = true;
    this.isForPlayer = false;
    this.waitCounter = frames;
  }

  /** Like `wait`, but skipping does not shorten it. */
  waitFullTime(frames: number): void {
    this.wait(frames);
    this.isForPlayer = true;
  }

  /** Pauses the commands until the returned callback is called. The callback can be saved, and ends only this wait. */
  waitForCallback(): NamedHandler {
    this.idle();
    return CallBack("onWaitEnd", this, this.waitNumber);
  }

  onWaitEnd(...args: unknown[]): void {
    if (args.at(-1) === this.waitNumber) this.endWaits();
  }

  endWaits(): void {
    this.isPaused = false;
    this.waitCounter = 0;
  }

  /** Pauses for `params.duration` if `params.waitForCompletion` is set, but not during an instant skip. */
  waitForCompletion(_object: unknown, params: CompletionParams): void {
    if (!this.isInstantSkip()) this.waitEvenWhenSkipping(params);
  }

  /** Like `waitForCompletion`, but also during an instant skip. */
  waitEvenWhenSkipping({ duration, waitForCompletion }: CompletionParams): void {
    const frames = waitForCompletion ? this.durationValueOf(duration) : 0;
    if (frames > 0) this.wait(frames);
  }

  /** Whether the game skips without any delay, as the live preview does up to the requested command. */
  isInstantSkip(): boolean {
    const { skip, skipTime } = GameManager.tempSettings;
    return skip && skipTime === 0;
  }

  /** Whether the live preview is skipping. Unlike skip mode, the preview also skips "gs.WaitForInput" and "gs.Idle". */
  isSkippingPreview(): boolean {
    return activePreview() !== null && this.isInstantSkip();
  }
}
