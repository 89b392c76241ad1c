import { CallBack, type NamedHandler } from "../engine/platform/CallBack";
import { GameManager } from "../services";
import type { Flag } from "./Command";
import { Component_CommandValues, type Value } from "./Component_CommandValues";

interface CompletionParams {
  duration?: Value<number>;
  waitForCompletion?: Flag;
}

/** How commands wait. Whoever ends a wait means only his own: each has a number. */
export abstract class Component_CommandWaits extends Component_CommandValues {
  /** No command runs meanwhile. */
  isWaiting = false;
  /** Frames that are left of a counted wait. */
  waitCounter = 0;
  /** Whether that gives the player time to decide something. */
  isForPlayer = false;
  /** Tells waits apart, so that a late callback does not end another one. */
  waitNumber = 0;

  /** Waits until a jump, or whoever knows why, ends it. */
  idle(): void {
    this.wait(0);
  }

  /** Runs no command for so many frames. */
  wait(frames: number): void {
    this.waitNumber++;
    this.isWaiting = true;
    this.isForPlayer = false;
    this.waitCounter = frames;
  }

  /** The same, but not hurried by skipping. */
  waitFullTime(frames: number): void {
    this.wait(frames);
    this.isForPlayer = true;
  }

  /** Waits until the returned handler is called. Saved games keep it; once another wait has begun, it does nothing. */
  waitForCallback(): NamedHandler {
    this.idle();
    return CallBack("onWaitEnd", this, this.waitNumber);
  }

  onWaitEnd(...args: unknown[]): void {
    if (args.at(-1) === this.waitNumber) this.endWaits();
  }

  endWaits(): void {
    this.isWaiting = false;
    this.waitCounter = 0;
  }

  /** Waits for what a command has started on an object, if the command asks for it. */
  waitForCompletion(_object: unknown, params: CompletionParams): void {
    if (!this.isInstantSkip()) this.waitEvenWhenSkipping(params);
  }

  /** The same also while the live preview hurries. */
  waitEvenWhenSkipping({ duration, waitForCompletion }: CompletionParams): void {
    const frames = waitForCompletion ? this.durationValueOf(duration) : 0;
    if (frames > 0) this.wait(frames);
  }

  /** Whether skipping leaves no time at all, as on the live preview's way to the command that it wants to show. */
  isInstantSkip(): boolean {
    const { skip, skipTime } = GameManager.tempSettings;
    return skip && skipTime === 0;
  }

  /** Whether not even the player is waited for. Only the live preview hurries past what he has to do. */
  isSkippingPreview(): boolean {
    return GameManager.inLivePreview && this.isInstantSkip();
  }
}
