// Interfaces to the shells and services that may host the game. The host page implements them with the API of each
// shell.

import type { Live2DKit } from "../graphics/live2dKit";

/** Shell of a phone app. */
interface PhoneBridge {
  /** "android" or "ios". */
  platformId: string;
  /** Calls `callback` when the app may start, immediately if the app is already ready. */
  onReady(callback: () => void): void;
  /** Reads a file that is packed with the app. Only used on iOS, where the page cannot read these files itself. */
  readAppFile(path: string, form: "bytes" | "dataUrl"): Promise<ArrayBuffer | string>;
  closeApp?(): void;
}

/** Desktop window that stores data in files instead of the browser's storage. */
export interface DesktopShell {
  /** Folder for the player's own data. */
  dataFolder: string;
  quit(): void;
  /** Returns the text of a file, or null if it does not exist. */
  readFile(path: string): string | null;
  writeFile(path: string, text: string): void;
  removeFile(path: string): void;
  isFullscreen(): boolean;
  setFullscreen(isFullscreen: boolean): void;
  /** Returns the position of the pointer on the screen. Only defined if the shell's window receives no mouse events. */
  cursorPosition?(): { x: number; y: number };
}

export interface HostedItem {
  key: string;
  value: string;
}

/** Web service that hosts games, stores their data, and links viewers' comments to positions in the game. */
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
  /** Library that draws Live2D models. It reads the WebGL context from the global `$gl`. */
  live2DKit?: Live2DKit;
}

/** Interfaces that the host page provides in its global variable `$HOSTS`. */
export const hosts: Hosts = {};
