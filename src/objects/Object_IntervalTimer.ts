/*
 * Joins a timing component and an event emitter in one game object, whose inherited `setup` and
 * `update` drive both.
 */
import { Component_IntervalTimer, type IntervalTimerEvents } from "../animation/Component_IntervalTimer";
import { Component_EventEmitter } from "../components/Component_EventEmitter";
import { Object_Base } from "./Object_Base";

/** Timer of a scene that emits "elapsed" at regular intervals. */
export class Object_IntervalTimer extends Object_Base {
  /**
   * Saved games leave out the parent; the inherited `restore` keeps the one the object already
   * has.
   */
  static override objectCodecBlackList = ["parent"];

  behavior: Component_IntervalTimer = new Component_IntervalTimer();
  events: Component_EventEmitter<IntervalTimerEvents> = new Component_EventEmitter();

  constructor() {
    super();
    // Components are set up and updated in the order added, so the emitter precedes the behaviour.
    this.addComponent(this.events);
    this.addComponent(this.behavior);
  }
}
