import { $PARAMS } from "../../services";
import { EventEmitter } from "./EventEmitter";
import { GameStorageLocations } from "./enumerations";
import { type HostedItem, hosts } from "./hosts";

/** Where texts lie under keys. Writing throws when there is no room or no permission. */
interface TextStore {
  read(key: string): string | null;
  write(key: string, text: string): void;
  remove(key: string): void;
}

/**
 * Keeps the player's settings, progress and saved games under short keys: in files under a desktop shell, in the
 * service's storage on a hosting service, else in the browser's. Whatever cannot be read counts as missing, and a
 * refused write leaves the old value; the console tells each reason once.
 */
export class GameStorage extends EventEmitter {
  /** Where a desktop shell keeps the player's files, one of `GameStorageLocations`; the game's database says it. */
  location: number = GameStorageLocations.WORKING_DIRECTORY;
  private hostedItems: HostedItem[] | null = null;
  private hasRequestedPersistence = false;
  private readonly loggedReasons = new Set<string>();

  /**
   * Fetches what a hosting service keeps, then raises "finishInitialize". Without that the browser's store serves, and
   * "change" tells the keys that another page has written; without a key, that all are gone.
   */
  async initialize(): Promise<void> {
    addEventListener("storage", ({ key }) => {
      if (key === null || key.startsWith(prefixedKey("")))
        this.emit("change", key?.slice(prefixedKey("").length));
    });
    try {
      this.hostedItems = (await hosts.hostingService?.loadItems()) ?? null;
    } catch (error) {
      console.error("[GameStorage] the hosting service gives no data; the browser's storage serves", error);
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

  /** Whether the text is stored now. */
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
   * Stores an object made from the one that is there now. While that cannot be read nothing is written, so that a
   * store that fails once loses nothing.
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

  /** A text that is no valid data counts as missing. It is kept under another key. */
  private parseOrPutAside<T>(key: string, text: string): T | null {
    try {
      return JSON.parse(text);
    } catch (error) {
      console.error(
        `[GameStorage] "${key}" holds no valid data; it counts as missing and is kept aside`,
        error,
      );
      this.putAside(key);
      return null;
    }
  }

  /** Frees a key. Its text is kept under another, for whoever can still read it. */
  putAside(key: string): void {
    const text = this.getData(key);
    if (text === null) return;
    let count = 1;
    while (this.exists(`${key}_Damaged_${count}`)) count++;
    // Its place has to be free first where there is no room for both.
    this.remove(key);
    if (!this.setData(`${key}_Damaged_${count}`, text)) this.setData(key, text);
  }

  setObject(key: string, value: unknown): boolean {
    return this.setData(key, JSON.stringify(value));
  }

  /** Some browsers forget what a page has stored when nobody visits it for a week, unless it asks; once is enough. */
  requestPersistence(): void {
    if (this.hasRequestedPersistence) return;
    this.hasRequestedPersistence = true;
    globalThis.navigator?.storage?.persist?.().catch(() => {});
  }

  remove(key: string): void {
    try {
      this.store.remove(key);
    } catch (error) {
      console.error(`[GameStorage] "${key}" cannot be removed`, error);
    }
  }

  /** Forgets everything that the browser keeps of this game. Other games keep theirs. */
  clear(): void {
    const isOwn = (key: string): boolean => key.startsWith(prefixedKey(""));
    for (const key of Object.keys(localStorage).filter(isOwn)) localStorage.removeItem(key);
  }

  /** The folder of the player's files under a desktop shell, else an empty text. */
  storagePath(): string {
    return this.usesFiles ? this.fileFolder : "";
  }

  /** A forbidden store refuses every key, at every message that is read. */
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
    return isInDataFolder ? hosts.desktopShell!.dataFolder : ".";
  }
}

/** Several games may share a browser's or a service's storage. */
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

/** Keeps a copy of the service's items, so that a new value is read back before the service has stored it. */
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
