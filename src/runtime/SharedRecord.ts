import { copyData, mergeChanges } from "../engine/platform/records";
import { GameStorage } from "../services";
import { STORAGE_VERSION } from "./settings";

/**
 * A stored record that several pages of the game may have open at once. Each writes only what it has changed itself,
 * and while the stored text cannot be read nothing is written over it.
 */
export class SharedRecord<T extends { version: number }> {
  /** The stored form, as far as this page knows it. */
  private base: object = {};

  constructor(
    private readonly key: string,
    /** Gives a stored record defaults for what it lacks. */
    private readonly complete: (stored: Partial<T> | null) => T,
  ) {}

  /** The stored record. One of another version of the game is given as it is. */
  read(): T {
    const record = this.complete(GameStorage.getObject(this.key));
    this.base = copyData(record);
    return record;
  }

  /** A saved game may have written into the record, but says nothing about the version that stores it. */
  write(record: T): boolean {
    record.version = STORAGE_VERSION;
    const isStored = GameStorage.updateObject<T>(this.key, (stored) => {
      this.mergeStored(record, stored);
      return record;
    });
    if (isStored) this.base = copyData(record);
    return isStored;
  }

  /** Keeps what is stored now under another key. */
  moveToBackup(): void {
    GameStorage.putAside(this.key);
  }

  /** Takes over what another page has written. */
  mergeFromStorage(record: T): void {
    this.mergeStored(record, GameStorage.getObject<T>(this.key));
  }

  private mergeStored(record: T, stored: T | null): void {
    if (stored?.version !== STORAGE_VERSION) return;
    const theirs = this.complete(stored);
    mergeChanges(record, this.base, theirs);
    this.base = copyData(theirs);
  }
}
