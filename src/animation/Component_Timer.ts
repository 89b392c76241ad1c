import { Component } from "../components/Component";
import type { Component_EventEmitter } from "../components/Component_EventEmitter";
import type { Object_Base } from "../objects/Object_Base";

type TimerHost = Object_Base & { stopWatch?: boolean; events?: Component_EventEmitter };

const FRAMES_PER_SECOND = 60;

/**
 * Counts down from its minutes and seconds and then raises "finish" on its object, or counts up when the object is
 * a `stopWatch`. Time is counted in updates of the object. Minutes and seconds always hold the time to show.
 */
export class Component_Timer extends Component<TimerHost> {
  isRunning = false;
  /** Frames left of a count-down, or done by a stop-watch. */
  frameCount = 0;
  minutes = 0;
  seconds = 0;

  start(): void {
    this.isRunning = true;
    const seconds = this.minutes * 60 + this.seconds;
    this.frameCount = this.object.stopWatch ? 0 : Math.round(seconds * FRAMES_PER_SECOND);
  }

  stop(): void {
    this.isRunning = false;
  }

  pause(): void {
    this.stop();
  }

  resume(): void {
    this.isRunning = true;
  }

  override update(): void {
    if (!this.isRunning) return;
    if (this.object.stopWatch) {
      this.showTime();
      this.frameCount++;
    } else if (this.frameCount > 0) {
      this.showTime();
      this.frameCount--;
    } else {
      this.isRunning = false;
      this.object.events?.emit("finish", this);
    }
  }

  private showTime(): void {
    const seconds = Math.round(this.frameCount / FRAMES_PER_SECOND);
    this.seconds = seconds % 60;
    this.minutes = Math.floor(seconds / 60);
  }
}
