import { Component_Timer, type TimerEvents } from "../animation/Component_Timer";
import { Component_EventEmitter } from "../components/Component_EventEmitter";
import { Object_Base } from "./Object_Base";

/** Carries a count-down or, as a `stopWatch`, a timer that counts up. The running time stands on `behavior`. */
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
