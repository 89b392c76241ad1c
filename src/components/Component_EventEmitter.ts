import { isNamedHandler } from "../engine/platform/CallBack";
import { removeFirst } from "../engine/platform/lists";
import { Component } from "./Component";

/** First argument of every event handler. A handler sets `breakChain` to stop the event. */
export interface Delivery {
  handler?: EventObserver;
  sender?: unknown;
  /** Value that was passed to `on` together with the handler. */
  data?: unknown;
  breakChain?: boolean;
}

/** Like `Delivery`, but the event may have any further fields. */
export interface EventData extends Delivery {
  // biome-ignore lint/suspicious/noExplicitAny: each event defines further fields of its own
  [field: string]: any;
}

/** A function, or a named handler from `gs.CallBack`. Only named handlers are saved. */
// biome-ignore lint/suspicious/noExplicitAny: named handlers receive their own data after the event
export type EventHandler<Fields = any> = (event: Delivery & Fields, ...data: any[]) => unknown;

/** Events with any name and any fields. Controls use this type, because UI descriptors define their own events. */
// biome-ignore lint/suspicious/noExplicitAny: documents may emit events with any fields
type AnyEvents = Record<string, any>;
type EventNames<Events> = keyof Events & string;

/** Arguments of `on` and `once`. */
type ListenerArguments<Events, Name extends EventNames<Events>> = [
  eventName: Name,
  handler: EventHandler<Events[Name]>,
  data?: unknown,
  owner?: unknown,
  priority?: number,
];

export interface EventObserver<Name = string> {
  handler: EventHandler;
  once: boolean;
  data: unknown;
  /**
   * Object that the listener belongs to. Events skip the listeners of hidden objects, and usually reach the topmost
   * object first.
   */
  owner: unknown;
  eventName: Name;
  priority: number;
}

type ObserversByPriority = EventObserver[][];
type Owner = { rIndex?: number; visible?: boolean; object?: { rIndex?: number } | null } | null | undefined;

/**
 * Emits named events to its listeners: the highest priority first, and within one priority the topmost object first. A
 * handler stops the event by setting `breakChain`. A listener that `off` removes during an event still receives that
 * event.
 */
export class Component_EventEmitter<Events extends object = AnyEvents> extends Component {
  handlers: Record<string, ObserversByPriority> = {};
  needsSort: Record<string, boolean> = {};
  markedForRemove: EventObserver[] = [];
  isEmitting = 0;

  /** Removes the listeners whose handlers are not saved. The owners register these listeners again. */
  override onDataBundleRestore(): void {
    this.isEmitting = 0;
    this.markedForRemove = [];
    this.filterObservers(({ handler }) => isNamedHandler(handler));
  }

  clear(): void {
    this.handlers = {};
    this.needsSort = {};
  }

  /** Removes all listeners except those of the given owners. */
  clearExcept(owners: unknown[]): void {
    this.filterObservers((observer) => owners.includes(observer.owner));
    this.needsSort = {};
  }

  on<Name extends EventNames<Events>>(
    ...[eventName, handler, data, owner, priority]: ListenerArguments<Events, Name>
  ): EventObserver<Name> {
    const observer = { handler, once: false, data, owner, eventName, priority: priority || 0 };
    const levels = this.handlers[eventName] ?? [];
    while (levels.length <= observer.priority) levels.push([]);
    levels[observer.priority]?.push(observer);
    this.handlers[eventName] = levels;
    this.needsSort[eventName] = true;
    return observer;
  }

  /** Like `on`, but the listener is removed after its first event. */
  once<Name extends EventNames<Events>>(
    ...observation: ListenerArguments<Events, Name>
  ): EventObserver<Name> {
    const observer = this.on(...observation);
    observer.once = true;
    return observer;
  }

  /** Removes a listener. Without `observer`, removes all listeners of the event. */
  off(eventName: EventNames<Events>, observer?: EventObserver | null): void {
    if (!observer) this.handlers[eventName] = [];
    else if (this.isEmitting > 0) this.markedForRemove.push(observer);
    else this.removeObserver(eventName, observer);
  }

  offByOwner(eventName: EventNames<Events>, owner: unknown): void {
    this.removeMatching(eventName, (observer) => observer.owner === owner);
  }

  /** Removes all named handlers of the event that call `method`, on any object. */
  offByMethod(eventName: EventNames<Events>, method: string): void {
    this.removeMatching(eventName, ({ handler }) => isNamedHandler(handler) && handler.funcName === method);
  }

  emit<Name extends EventNames<Events>>(eventName: Name, sender?: unknown, data?: Events[Name] | null): void {
    const levels = this.handlers[eventName];
    if (!levels) return;
    const event: EventData = data ?? {};
    // Sort before every event, since the drawing order of the objects may have changed. If a handler emits another
    // event, only sort if there are new listeners.
    if (this.needsSort[eventName] || this.isEmitting === 0) {
      this.needsSort[eventName] = false;
      for (const level of levels) if (level.length > 1) level.sort(compareOwners);
    }
    for (let priority = levels.length - 1; priority >= 0; priority--) {
      this.notifyObservers(levels[priority] ?? [], sender, event);
      if (event.breakChain) {
        event.breakChain = false;
        break;
      }
    }
    if (this.isEmitting === 0) this.removeMarkedObservers();
  }

  /** Whether any listener of the event belongs to this owner. */
  checkForOwner(eventName: EventNames<Events>, owner: unknown): boolean {
    return this.someObserver(eventName, (observer) => observer.owner === owner);
  }

  /** Whether any listener of the event uses this handler. */
  checkForHandlerFunction(eventName: EventNames<Events>, handler: EventHandler): boolean {
    return this.someObserver(eventName, (observer) => observer.handler === handler);
  }

  someObserver(eventName: EventNames<Events>, matches: (observer: EventObserver) => unknown): boolean {
    return this.handlers[eventName]?.some((level) => level.some(matches)) ?? false;
  }

  /** Deactivates the object if its parent is inactive. */
  override update(): void {
    if (this.object?.parent && !this.object.parent.active) this.object.active = false;
  }

  private removeMatching(eventName: EventNames<Events>, matches: (observer: EventObserver) => boolean): void {
    for (const observer of this.handlers[eventName]?.flat().filter(matches) ?? [])
      this.off(eventName, observer);
  }

  private notifyObservers(level: EventObserver[], sender: unknown, event: EventData): void {
    const count = level.length;
    this.isEmitting++;
    try {
      for (let index = 0; index < count; index++) {
        const observer = level[index];
        if (!observer) break;
        event.handler = observer;
        event.sender = sender;
        event.data = observer.data;
        if ((observer.owner as Owner)?.visible !== false) observer.handler(event);
        if (observer.once) this.markedForRemove.push(observer);
        if (event.breakChain) break;
      }
    } finally {
      // Decrease the counter even if a handler throws: until the counter is 0, `off` only marks listeners for removal.
      this.isEmitting--;
    }
  }

  private removeMarkedObservers(): void {
    if (this.markedForRemove.length === 0) return;
    for (const observer of this.markedForRemove) this.removeObserver(observer.eventName, observer);
    this.markedForRemove.length = 0;
  }

  private removeObserver(eventName: string, observer: EventObserver): void {
    removeFirst(this.handlers[eventName]?.[observer.priority] ?? [], observer);
  }

  /**
   * Removes the listeners for which `isKept` returns false. Creates new lists, because an event may be looping over the
   * old ones.
   */
  private filterObservers(isKept: (observer: EventObserver) => unknown): void {
    for (const levels of Object.values(this.handlers)) {
      for (const [priority, level] of levels.entries()) levels[priority] = level.filter(isKept);
    }
  }
}

/** Compares two listeners for sorting: the topmost object is first, and listeners without a drawn object are last. */
function compareOwners(a: EventObserver, b: EventObserver): number {
  return drawingIndexOf(b.owner as Owner) - drawingIndexOf(a.owner as Owner);
}

/** Returns the position of a listener's owner in the drawing order. A component has the position of its object. */
const drawingIndexOf = (owner: Owner): number => owner?.rIndex ?? owner?.object?.rIndex ?? 0;
