/** Event that every handler receives as its argument. */
interface EmitterEvent<Data = unknown, Params = unknown> {
  sender: EventEmitter;
  /** Value that was passed to `emit`. */
  params: Params;
  /** Value that was passed to `on` or `once`. */
  data: Data;
}

// biome-ignore lint/suspicious/noExplicitAny: each event has its own parameters
type Callback<Data> = (event: EmitterEvent<Data, any>) => void;

interface HandlerEntry {
  once: boolean;
  data: unknown;
  callback: Callback<unknown>;
}

/**
 * Emits events such as "finishDecode" to handlers, which run in the order in which they were added. A handler that is
 * added during an event only receives later events. Game objects use `Component_EventEmitter` instead.
 */
export class EventEmitter {
  handlerList: Record<string, HandlerEntry[]> = {};

  on<Data>(eventName: string, data: Data, callback: Callback<Data>): void {
    this.addHandler(eventName, { once: false, data, callback: callback as Callback<unknown> });
  }

  /** Adds a handler that only runs for the next event. */
  once<Data>(eventName: string, data: Data, callback: Callback<Data>): void {
    this.addHandler(eventName, { once: true, data, callback: callback as Callback<unknown> });
  }

  emit(eventName: string, params?: unknown): void {
    const entries = this.handlerList[eventName];
    if (!entries) return;
    const called = [...entries];
    this.handlerList[eventName] = entries.filter((entry) => !entry.once);
    for (const { callback, data } of called) callback({ sender: this, params, data });
  }

  private addHandler(eventName: string, entry: HandlerEntry): void {
    this.handlerList[eventName] ??= [];
    this.handlerList[eventName].push(entry);
  }
}
