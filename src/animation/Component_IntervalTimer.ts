/*
 * Counts frames through the base class's `update` and emits an event each time the interval is
 * reached.
 */
import type { Component_EventEmitter } from "../components/Component_EventEmitter";
import type { Object_Base } from "../objects/Object_Base";
import { Component_FrameCounter } from "./Component_FrameCounter";

export interface IntervalTimerEvents {
  elapsed: object;
}

type TimerHost = Object_Base & { events: Component_EventEmitter<IntervalTimerEvents> };

/** Emits "elapsed" on its object every `interval` frames until it is stopped. */
export class Component_IntervalTimer extends Component_FrameCounter<TimerHost> {
  interval = 0;

  protected override count(): void {
    this.frameCount++;
    // With an interval of 3, calls 3, 6 and 9 emit. An interval of 0 or 1 emits on each call.
    if (this.frameCount < this.interval) return;
    this.object.events.emit("elapsed", this.object);
    this.frameCount = 0;
  }
}
