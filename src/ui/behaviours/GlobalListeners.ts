import type { EventHandler, EventObserver } from "../../components/Component_EventEmitter";
import { GlobalEventManager } from "../../services";

/**
 * The global events that one component listens to. Saved games leave this out (list the field in the component's
 * `objectCodecBlackList`), so the component listens again when it is restored.
 */
export class GlobalListeners {
  private observers: EventObserver[] = [];

  /**
   * Starts over with these handlers, by event name. While the owner has a `visible` that is false it hears nothing;
   * among several listeners the one whose owner is drawn topmost hears first.
   */
  listen(owner: object, handlers: Record<string, EventHandler>, priority = 0): void {
    this.stop();
    for (const [eventName, handler] of Object.entries(handlers)) {
      this.observers.push(GlobalEventManager.on(eventName, handler, null, owner, priority));
    }
  }

  stop(): void {
    for (const observer of this.observers) GlobalEventManager.off(observer.eventName, observer);
    this.observers = [];
  }
}
