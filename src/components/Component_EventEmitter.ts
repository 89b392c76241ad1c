import { isNamedHandler } from "../engine/platform/CallBack";
import { removeFirst } from "../engine/platform/lists";
import { Component } from "./Component";

/** The record that every handler of one emission receives; `breakChain` ends the delivery. */
export interface Delivery {
  handler?: EventObserver;
  sender?: unknown;
  /** What the observer gave to `on`. */
  data?: unknown;
  breakChain?: boolean;
}

/** The record of an event whose fields nobody has declared. */
export interface EventData extends Delivery {
  // biome-ignore lint/suspicious/noExplicitAny: each event defines further fields of its own
  [field: string]: any;
}

/** A function, or a named handler (`gs.CallBack`), which alone survives saving. */
// biome-ignore lint/suspicious/noExplicitAny: named handlers receive their own data behind the record
export type EventHandler<Fields = any> = (event: Delivery & Fields, ...data: any[]) => unknown;

/** The names of an emitter's events and the fields of each. Controls leave them open: documents raise their own. */
// biome-ignore lint/suspicious/noExplicitAny: anything may be raised there
type AnyEvents = Record<string, any>;
type EventNames<Events> = keyof Events & string;

/** What somebody wants to hear, and how. */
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
  /** On whose behalf it listens: hidden owners are passed over, the topmost drawn is served first. */
  owner: unknown;
  eventName: Name;
  priority: number;
}

type ObserversByPriority = EventObserver[][];
type Owner = { rIndex?: number; visible?: boolean } | null | undefined;

/**
 * Delivers named events: higher priorities first, within one the owner drawn topmost first. A handler that sets
 * `breakChain` keeps the event from all behind it. Removals asked for during a delivery wait until it is over.
 */
export class Component_EventEmitter<Events extends object = AnyEvents> extends Component {
  handlers: Record<string, ObserversByPriority> = {};
  needsSort: Record<string, boolean> = {};
  markedForRemove: EventObserver[] = [];
  isEmitting = 0;

  /** After loading only named handlers are left; owners register the others again. */
  override onDataBundleRestore(): void {
    this.isEmitting = 0;
    this.markedForRemove = [];
    this.filterObservers(({ handler }) => isNamedHandler(handler));
  }

  clear(): void {
    this.handlers = {};
    this.needsSort = {};
  }

  /** Drops everybody but the observers of these owners. */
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

  /** Like `on`, for one emission only. */
  once<Name extends EventNames<Events>>(
    ...observation: ListenerArguments<Events, Name>
  ): EventObserver<Name> {
    const observer = this.on(...observation);
    observer.once = true;
    return observer;
  }

  /** Takes one observer out, or without one everybody who listens to the event. */
  off(eventName: EventNames<Events>, observer?: EventObserver | null): void {
    if (!observer) this.handlers[eventName] = [];
    else if (this.isEmitting > 0) this.markedForRemove.push(observer);
    else this.removeObserver(eventName, observer);
  }

  offByOwner(eventName: EventNames<Events>, owner: unknown): void {
    this.removeMatching(eventName, (observer) => observer.owner === owner);
  }

  /** Takes out the named handlers that call a method back, whoever's it is. */
  offByMethod(eventName: EventNames<Events>, method: string): void {
    this.removeMatching(eventName, ({ handler }) => isNamedHandler(handler) && handler.funcName === method);
  }

  emit<Name extends EventNames<Events>>(eventName: Name, sender?: unknown, data?: Events[Name] | null): void {
    const levels = this.handlers[eventName];
    if (!levels) return;
    const event: EventData = data ?? {};
    // Owners move in the drawing order after they registered. A running delivery keeps its order.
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

  checkForOwner(eventName: EventNames<Events>, owner: unknown): boolean {
    return this.someObserver(eventName, (observer) => observer.owner === owner);
  }

  checkForHandlerFunction(eventName: EventNames<Events>, handler: EventHandler): boolean {
    return this.someObserver(eventName, (observer) => observer.handler === handler);
  }

  someObserver(eventName: EventNames<Events>, matches: (observer: EventObserver) => unknown): boolean {
    return this.handlers[eventName]?.some((level) => level.some(matches)) ?? false;
  }

  /** An object in an inactive parent becomes inactive as well. */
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
      // A handler that throws must not leave the emitter believing that it is still delivering.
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

  /** Puts new lists in place, so a running delivery ends over the one that it began with. */
  private filterObservers(isKept: (observer: EventObserver) => unknown): void {
    for (const levels of Object.values(this.handlers)) {
      for (const [priority, level] of levels.entries()) levels[priority] = level.filter(isKept);
    }
  }
}

/** Topmost owner first; observers whose owner is not drawn stay behind those that are. */
function compareOwners(a: EventObserver, b: EventObserver): number {
  return ((b.owner as Owner)?.rIndex ?? 0) - ((a.owner as Owner)?.rIndex ?? 0);
}
