import type { EventHandler, EventObserver } from "../../components/Component_EventEmitter";
import type { GlobalEventName, GlobalHandlers } from "../../components/globalEvents";
import { GlobalEventManager } from "../../services";

/**
 * Listeners of one component for global events. Saved games cannot contain `GlobalListeners`: add the field's name to
 * the component's `objectCodecBlackList`, and call `replaceHandlers` again after loading.
 */
export class GlobalListeners {
  private observers: EventObserver<GlobalEventName>[] = [];

  /**
   * Replaces all listeners by `handlers`, which are not called while `owner.visible` is false. Events reach the highest
   * `priority` first and, within one priority, the topmost owner.
   */
  replaceHandlers(owner: object, handlers: GlobalHandlers, priority = 0): void {
    this.stop();
    this.addHandlers(owner, handlers, priority);
  }

  /** Like `replaceHandlers`, but keeps the previous listeners. */
  addHandlers(owner: object, handlers: GlobalHandlers, priority: number): void {
    for (const [name, handler] of Object.entries(handlers) as [GlobalEventName, EventHandler][]) {
      this.observers.push(GlobalEventManager.on(name, handler, null, owner, priority));
    }
  }

  stop(): void {
    for (const observer of this.observers) GlobalEventManager.off(observer.eventName, observer);
    this.observers = [];
  }
}

/** Removes all listeners of these events that belong to `owner`, including those that a host page has registered. */
export function removeListenersOf(owner: object | null, eventNames: GlobalEventName[]): void {
  // `offByOwner` without an owner would remove all listeners that have none.
  if (owner) for (const name of eventNames) GlobalEventManager.offByOwner(name, owner);
}
