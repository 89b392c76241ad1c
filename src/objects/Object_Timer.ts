import { Component_Timer, type TimerEvents } from "../animation/Component_Timer";
import { Component_EventEmitter } from "../components/Component_EventEmitter";
import { Object_Base } from "./Object_Base";

/** Countdown timer, or a stopwatch if `stopWatch` is true. `behavior` contains the time. */
export class Object_Timer extends Object_Base {
  static override objectCodecBlackList = ["parent"];

  stopWatch = false;
  events: Component_EventEmitter<TimerEvents> = new Component_EventEmitter();
  behavior: Component_Timer = new Component_Timer();

  constructor(bundle?: object | null) {
    super();
    this.addComponent(this.events);
    this.addComponent(this.behavior);
    if (bundle) this.restore(bundle);
  }
}
