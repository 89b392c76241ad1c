import { copyData, mergeChanges } from "../engine/platform/records";
import { GameStorage } from "../services";
import { STORAGE_VERSION } from "./settings";

/**
 * Stored record that several browser tabs of the game can change. Each tab writes only its own changes, and an
 * unreadable record is never overwritten.
 */
export class SharedRecord<T extends { version: number }> {
  /** Copy of the record when this tab last read or wrote the storage, to detect changes. */
  private base: object = {};

  constructor(
    private readonly key: string,
    /** Adds defaults for the missing fields of a stored record. */
    private readonly complete: (stored: Partial<T> | null) => T,
  ) {}

  /** Returns the stored record, with defaults for missing fields. The record may have another `version`. */
  read(): T {
    const record = this.complete(GameStorage.getObject(this.key));
    this.base = copyData(record);
    return record;
  }

  /**
   * Merges the changes of other browser tabs into the record and writes it. Sets `record.version` to `STORAGE_VERSION`,
   * since a host page may have changed it.
   */
  write(record: T): boolean {
    record.version = STORAGE_VERSION;
    const isStored = GameStorage.updateObject<T>(this.key, (stored) => {
      this.mergeStored(record, stored);
      return record;
    });
    if (isStored) this.base = copyData(record);
    return isStored;
  }

  /** Moves the stored record to another key as a backup. */
  moveToBackup(): void {
    GameStorage.putAside(this.key);
  }

  /** Merges the changes of other browser tabs into the record. */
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
