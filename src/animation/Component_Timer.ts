import type { Component_EventEmitter } from "../components/Component_EventEmitter";
import type { Object_Base } from "../objects/Object_Base";
import { Component_FrameCounter } from "./Component_FrameCounter";

export interface TimerEvents {
  /** Emitted when the time is up. */
  finish: object;
}

type TimerHost = Object_Base & { stopWatch?: boolean; events?: Component_EventEmitter<TimerEvents> };

const FRAMES_PER_SECOND = 60;

/**
 * Counts down from `minutes` and `seconds`, and then emits "finish" on its object. If the object's `stopWatch` is true,
 * counts up instead. `minutes` and `seconds` contain the displayed time, `frameCount` the same time in frames.
 */
export class Component_Timer extends Component_FrameCounter<TimerHost> {
  minutes = 0;
  seconds = 0;

  override start(): void {
    super.start();
    const seconds = this.minutes * 60 + this.seconds;
    if (!this.object.stopWatch) this.frameCount = Math.round(seconds * FRAMES_PER_SECOND);
  }

  protected override count(): void {
    if (this.object.stopWatch) {
      this.updateDisplayedTime();
      this.frameCount++;
    } else if (this.frameCount > 0) {
      this.updateDisplayedTime();
      this.frameCount--;
    } else {
      this.stop();
      this.object.events?.emit("finish", this);
    }
  }

  private updateDisplayedTime(): void {
    const seconds = Math.round(this.frameCount / FRAMES_PER_SECOND);
    this.seconds = seconds % 60;
    this.minutes = Math.floor(seconds / 60);
  }
}
