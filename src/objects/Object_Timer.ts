import { Component_Timer, type TimerEvents } from "../animation/Component_Timer";
import { Component_EventEmitter } from "../components/Component_EventEmitter";
import { assignData } from "../engine/platform/records";
import { Object_Base } from "./Object_Base";

/**
 * Countdown timer, or a stopwatch if `stopWatch` is true. `behavior` contains the running time; the object's own
 * `minutes` and `seconds` do not change.
 */
export class Object_Timer extends Object_Base {
  static override objectCodecBlackList = ["parent"];

  stopWatch = false;
  minutes = 0;
  seconds = 0;
  events: Component_EventEmitter<TimerEvents> = new Component_EventEmitter();
  behavior: Component_Timer = new Component_Timer();

  constructor(bundle?: object | null) {
    super();
    this.addComponent(this.events);
    this.addComponent(this.behavior);
    if (bundle) this.restore(bundle);
  }

  override toDataBundle(): object {
    const { minutes, seconds, stopWatch } = this;
    return { ...super.toDataBundle(), stopWatch, minutes, seconds, components: [] };
  }

  /** Restores the timer from a bundle. In a bundle without `data`, the running time is missing. */
  override restore(bundle: object): void {
    if ("data" in bundle) {
      super.restore(bundle);
    } else {
      this.componentsFromDataBundle(bundle);
      assignData(this, bundle);
    }
  }
}
