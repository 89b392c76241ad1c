/** What every handler receives. */
interface EmitterEvent<Data = unknown, Params = unknown> {
  sender: EventEmitter;
  /** What the sender gave to `emit`. */
  params: Params;
  /** What the listener gave when it began to listen. */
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
 * Announces that a step has ended: stored data read, a sound decoded. Handlers run in the order in which they came;
 * one that is added while an event is told hears only the next. Game objects use `Component_EventEmitter` instead.
 */
export class EventEmitter {
  handlerList: Record<string, HandlerEntry[]> = {};

  on<Data>(eventName: string, data: Data, callback: Callback<Data>): void {
    this.addHandler(eventName, { once: false, data, callback: callback as Callback<unknown> });
  }

  /** For the next time only. */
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
