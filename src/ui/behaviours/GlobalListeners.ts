import type { EventHandler, EventObserver } from "../../components/Component_EventEmitter";
import type { GlobalEventName, GlobalHandlers } from "../../components/globalEvents";
import { GlobalEventManager } from "../../services";

/**
 * The global events that one component listens to. Saved games leave this out (list the field in the component's
 * `objectCodecBlackList`), so the component listens again when it is restored.
 */
export class GlobalListeners {
  private observers: EventObserver<GlobalEventName>[] = [];

  /**
   * Starts over with these handlers, by event name. While the owner has a `visible` that is false it hears nothing;
   * among several listeners the one whose owner is drawn topmost hears first.
   */
  listen(owner: object, handlers: GlobalHandlers, priority = 0): void {
    this.stop();
    for (const [name, handler] of Object.entries(handlers) as [GlobalEventName, EventHandler][]) {
      this.observers.push(GlobalEventManager.on(name, handler, null, owner, priority));
    }
  }

  stop(): void {
    for (const observer of this.observers) GlobalEventManager.off(observer.eventName, observer);
    this.observers = [];
  }
}
