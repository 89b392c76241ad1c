/** An object of the graph as a record of fields, or a list of elements. Null where a live object was given. */
export type EncodedObject = Record<string, unknown> | unknown[] | null;

/** What one encoding or one decoding knows. Made for it, used once. */
export class ObjectCodecContext {
  /** Live objects by index. Those given at the start are not saved; whoever loads gives their counterparts. */
  decodedObjectStore: unknown[];
  encodedObjectStore: EncodedObject[];
  /** What the restore walk has entered, and whom it has told. */
  tempObjectStore: Set<unknown> = new Set();
  restoreEventReceivers: Set<unknown> = new Set();

  private indices = new Map<unknown, number>();
  /** How much of the list has been looked through for live objects. */
  private indexedCount = 0;

  constructor(decodedObjectStore: unknown[] = [], encodedObjectStore: EncodedObject[] = []) {
    this.decodedObjectStore = decodedObjectStore;
    this.encodedObjectStore = encodedObjectStore;
  }

  /** The index of an object of the graph, or undefined. */
  indexOf(object: unknown): number | undefined {
    // A page may have put live objects there by itself.
    for (; this.indexedCount < this.decodedObjectStore.length; this.indexedCount++) {
      this.indices.set(this.decodedObjectStore[this.indexedCount], this.indexedCount);
    }
    return this.indices.get(object);
  }

  /** Enters a live object, by default at the next index. */
  addObject(object: unknown, index: number = this.decodedObjectStore.length): number {
    this.decodedObjectStore[index] = object;
    this.indices.set(object, index);
    return index;
  }
}
