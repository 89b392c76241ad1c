import { Component } from "../components/Component";
import type { Object_Base } from "../objects/Object_Base";

/** Base class of timers, which count the frames while they are running. */
export abstract class Component_FrameCounter<Host extends Object_Base> extends Component<Host> {
  isRunning = false;
  frameCount = 0;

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
    if (this.isRunning) this.count();
  }

  protected abstract count(): void;
}
