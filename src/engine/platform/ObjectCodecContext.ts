/**
 * Saved form of an object: a record of its fields, or the elements of a list. Null for an object that is not saved
 * because it already exists when a game is loaded.
 */
export type EncodedObject = Record<string, unknown> | unknown[] | null;

/** State of one encoding or decoding. Create a new context for each. */
export class ObjectCodecContext {
  mode = 0;
  /**
   * Encoded or decoded objects, by index. The objects that are passed to the constructor are not saved. Their order
   * must be the same for encoding and decoding.
   */
  decodedObjectStore: unknown[];
  encodedObjectStore: EncodedObject[];
  /** Objects that `ObjectCodec.onRestore` has visited. */
  tempObjectStore: Set<unknown>;
  /** Objects whose `onDataBundleRestore` has been called. */
  restoreEventReceivers: Set<unknown> = new Set();

  private indices = new Map<unknown, number>();
  /** Number of objects in `decodedObjectStore` that `indexOf` has already indexed. */
  private indexedCount = 0;

  constructor(
    decodedObjectStore: unknown[] = [],
    encodedObjectStore: EncodedObject[] = [],
    tempObjectStore: Iterable<unknown> = [],
  ) {
    this.decodedObjectStore = decodedObjectStore;
    this.encodedObjectStore = encodedObjectStore;
    this.tempObjectStore = new Set(tempObjectStore);
  }

  /** Returns the index of an object in `decodedObjectStore`, or undefined if the list does not contain the object. */
  indexOf(object: unknown): number | undefined {
    // A host page may have added objects to `decodedObjectStore` directly.
    for (; this.indexedCount < this.decodedObjectStore.length; this.indexedCount++) {
      this.indices.set(this.decodedObjectStore[this.indexedCount], this.indexedCount);
    }
    return this.indices.get(object);
  }

  /** Adds an object to `decodedObjectStore`, by default at the next index, and returns the index. */
  addObject(object: unknown, index: number = this.decodedObjectStore.length): number {
    this.decodedObjectStore[index] = object;
    this.indices.set(object, index);
    return index;
  }
}
