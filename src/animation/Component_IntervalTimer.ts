import { Component } from "../components/Component";
import type { Component_EventEmitter } from "../components/Component_EventEmitter";
import type { Object_Base } from "../objects/Object_Base";

/** Raises "elapsed" on its object every `interval` updates until it is stopped. */
export class Component_IntervalTimer extends Component<Object_Base & { events: Component_EventEmitter }> {
  isRunning = false;
  frameCount = 0;
  interval = 0;

  start(): void {
    this.isRunning = true;
    this.frameCount = 0;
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
    this.frameCount++;
    if (this.frameCount < this.interval) return;
    this.object.events.emit("elapsed", this.object);
    this.frameCount = 0;
  }
}
