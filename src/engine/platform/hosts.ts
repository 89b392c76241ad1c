// What the surroundings of the page may offer. Each is a thin interface of our own, so that no shell's interface
// reaches further into the engine than its adapter.

import type { Live2DKit } from "../graphics/live2dKit";

/** The shell of a phone app. */
interface PhoneBridge {
  /** "android" or "ios". */
  platformId: string;
  /** Calls back once the app may start, also when it is ready already. */
  onReady(callback: () => void): void;
  /** Reads a file that is packed with the app. Only iOS is asked: on Android the shell lets the page read its files. */
  readAppFile(path: string, form: "bytes" | "dataUrl"): Promise<ArrayBuffer | string>;
  closeApp?(): void;
}

/** A window on a desktop, with files instead of a browser's storage. */
export interface DesktopShell {
  /** The folder for the player's own data. */
  dataFolder: string;
  quit(): void;
  /** The text of a file, or null when there is none. */
  readFile(path: string): string | null;
  writeFile(path: string, text: string): void;
  removeFile(path: string): void;
  isFullscreen(): boolean;
  setFullscreen(isFullscreen: boolean): void;
  /** Where the pointer is on the screen, for a shell whose window hears nothing of its moves. */
  cursorPosition?(): { x: number; y: number };
}

export interface HostedItem {
  key: string;
  value: string;
}

/** A web service that hosts games, keeps their data and ties viewers' comments to the place in the game. */
interface HostingService {
  loadItems(): Promise<HostedItem[]>;
  storeItems(items: HostedItem[]): void;
  removeItem(key: string): void;
  changeScene(name: string): void;
  resetAndChangeScene(name: string): void;
  pushContextFactor(context: string): void;
  pushMinorContext(): void;
}

export interface Hosts {
  phoneBridge?: PhoneBridge;
  desktopShell?: DesktopShell;
  hostingService?: HostingService;
  /** The library that draws Live2D models; it finds the drawing context as `$gl`. */
  live2DKit?: Live2DKit;
}

/** The hosts that are there; the page fills this in before the game starts. */
export const hosts: Hosts = {};
