import { $PARAMS } from "../../services";
import { EventEmitter } from "./EventEmitter";
import { GameStorageLocations } from "./enumerations";
import { type HostedItem, hosts } from "./hosts";

/** Stores texts by key. Writing throws if there is no space or no permission. */
interface TextStore {
  read(key: string): string | null;
  write(key: string, text: string): void;
  remove(key: string): void;
}

/**
 * Stores the player's settings, progress and saved games by key: in files under a desktop shell, in the storage of a
 * hosting service, or in the browser's storage. If a value cannot be read, `getData` returns null. A failed write keeps
 * the old value. Each cause of a failed read or write is logged once.
 */
export class GameStorage extends EventEmitter {
  /** Folder for a desktop shell's files, one of `GameStorageLocations`. Copied from `SystemRecord.gameDataPath`. */
  location: number = GameStorageLocations.WORKING_DIRECTORY;
  private hostedItems: HostedItem[] | null = null;
  private hasRequestedPersistence = false;
  private readonly loggedReasons = new Set<string>();

  /**
   * Loads the data of a hosting service, then emits "finishInitialize". Afterwards, emits "change" when another browser
   * tab changes the storage. The event contains the changed key, or no key if the tab has deleted all data.
   */
  async initialize(): Promise<void> {
    addEventListener("storage", ({ key }) => {
      if (key === null || key.startsWith(prefixedKey("")))
        this.emit("change", key?.slice(prefixedKey("").length));
    });
    try {
      this.hostedItems = (await hosts.hostingService?.loadItems()) ?? null;
    } catch (error) {
      console.error(
        "[GameStorage] the hosting service returned no data; the browser's storage is used instead",
        error,
      );
    }
    this.emit("finishInitialize");
  }

  exists(key: string): boolean {
    return this.getData(key) !== null;
  }

  getData(key: string): string | null {
    try {
      return this.store.read(key);
    } catch (error) {
      this.logOnce(`"${key}" cannot be read and counts as missing`, error);
      return null;
    }
  }

  /** Stores a text. Returns false if this fails. */
  setData(key: string, text: string): boolean {
    try {
      this.store.write(key, text);
      return true;
    } catch (error) {
      this.logOnce(`"${key}" cannot be stored; the old value stays`, error);
      return false;
    }
  }

  getObject<T>(key: string): T | null {
    const text = this.getData(key);
    return text === null ? null : this.parseOrPutAside<T>(key, text);
  }

  /**
   * Changes a stored object. `change` receives the stored object, or null if there is none, and returns the new one.
   * Nothing is written if reading fails, so that a temporary failure loses no data.
   */
  updateObject<T>(key: string, change: (stored: T | null) => T): boolean {
    try {
      const text = this.store.read(key);
      const stored = text === null ? null : this.parseOrPutAside<T>(key, text);
      this.store.write(key, JSON.stringify(change(stored)));
      return true;
    } catch (error) {
      this.logOnce(`"${key}" cannot be stored; the old value stays`, error);
      return false;
    }
  }

  /** Parses a stored text. If the text is invalid JSON, moves it to another key as a backup and returns null. */
  private parseOrPutAside<T>(key: string, text: string): T | null {
    try {
      return JSON.parse(text);
    } catch (error) {
      console.error(
        `[GameStorage] "${key}" contains invalid JSON; it counts as missing, and a backup is kept`,
        error,
      );
      this.putAside(key);
      return null;
    }
  }

  /** Moves the stored text to another key, as a backup. */
  putAside(key: string): void {
    const text = this.getData(key);
    if (text === null) return;
    let count = 1;
    while (this.exists(`${key}_Damaged_${count}`)) count++;
    // Remove the text first, because there may be no space for two copies.
    this.remove(key);
    if (!this.setData(`${key}_Damaged_${count}`, text)) this.setData(key, text);
  }

  setObject(key: string, value: unknown): boolean {
    return this.setData(key, JSON.stringify(value));
  }

  /**
   * Asks the browser to keep the stored data. Some browsers delete the data of a page that is not visited for a week.
   */
  requestPersistence(): void {
    if (this.hasRequestedPersistence) return;
    this.hasRequestedPersistence = true;
    globalThis.navigator?.storage?.persist?.().catch(() => {});
  }

  remove(key: string): void {
    try {
      this.store.remove(key);
    } catch (error) {
      console.error(`[GameStorage] "${key}" cannot be removed; it stays stored`, error);
    }
  }

  /** Deletes all data of this game from the browser's storage. Other games' data is kept. */
  clear(): void {
    const isOfThisGame = (key: string): boolean => key.startsWith(prefixedKey(""));
    for (const key of Object.keys(localStorage).filter(isOfThisGame)) localStorage.removeItem(key);
  }

  /** Returns the folder of the player's files, or "" if there is no desktop shell. */
  storagePath(): string {
    return this.usesFiles ? this.fileFolder : "";
  }

  /** Logs each cause once, because a blocked storage fails at every access. */
  private logOnce(consequence: string, error: unknown): void {
    const reason = String(error);
    if (this.loggedReasons.has(reason)) return;
    this.loggedReasons.add(reason);
    console.error(`[GameStorage] ${consequence}`, error);
  }

  private get store(): TextStore {
    if (this.usesFiles) return createFileStore(this.fileFolder);
    return this.hostedItems ? createHostedStore(this.hostedItems) : browserStore;
  }

  private get usesFiles(): boolean {
    return Boolean($PARAMS.isOffline && !$PARAMS.platform.isSteamOS && hosts.desktopShell);
  }

  private get fileFolder(): string {
    const isInDataFolder = this.location === GameStorageLocations.APP_DATA_DIRECTORY;
    return isInDataFolder ? hosts.desktopShell!.dataFolder : "./";
  }
}

/** Adds the game's uid, because several games may share a storage. */
function prefixedKey(key: string): string {
  return `${$PARAMS.uid}_${key}`;
}

const browserStore: TextStore = {
  read: (key) => localStorage.getItem(prefixedKey(key)),
  write: (key, text) => localStorage.setItem(prefixedKey(key), text),
  remove: (key) => localStorage.removeItem(prefixedKey(key)),
};

function createFileStore(folder: string): TextStore {
  const pathOf = (key: string): string => `${folder}/${key}.vndata`;
  return {
    read: (key) => hosts.desktopShell!.readFile(pathOf(key)),
    write: (key, text) => hosts.desktopShell!.writeFile(pathOf(key), text),
    remove: (key) => hosts.desktopShell!.removeFile(pathOf(key)),
  };
}

/**
 * Stores texts in the hosting service. `items` is a local copy, so that a new value can be read before the service has
 * stored it.
 */
function createHostedStore(items: HostedItem[]): TextStore {
  const indexOf = (key: string): number => items.findIndex((item) => item.key === prefixedKey(key));
  return {
    read: (key) => items[indexOf(key)]?.value ?? null,
    write: (key, text) => {
      const item = { key: prefixedKey(key), value: text };
      const index = indexOf(key);
      items.splice(index < 0 ? items.length : index, 1, item);
      hosts.hostingService?.storeItems([item]);
    },
    remove: (key) => {
      hosts.hostingService?.removeItem(prefixedKey(key));
      const index = indexOf(key);
      if (index >= 0) items.splice(index, 1);
    },
  };
}
