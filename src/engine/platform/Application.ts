import { $PARAMS } from "../../services";
import { Debounced } from "./Debounced";
import { audioPath, imagePath, videoPath } from "./filePaths";
import { hosts } from "./hosts";
import { loadData } from "./loadData";
import { detectPlatform } from "./Platform";

/** Start, exit and file access of the app on the current platform. */
export const Application = {
  /** Starts the game. Called once, when the platform is ready. */
  onReady: null as (() => void) | null,
  /** Ends the game on platforms where `exit` cannot close the app itself. */
  onExit: null as (() => void) | null,

  /** Detects the platform and calls `onReady` when the app may start. */
  initialize(): void {
    const { process } = globalThis as { process?: { version?: string } };
    detectPlatform(navigator.userAgent, Boolean(process?.version));
    const start = (): void => Application.onReady?.();
    if (hosts.phoneBridge) hosts.phoneBridge.onReady(start);
    else if (document.readyState !== "loading") queueMicrotask(start);
    // Do not wait for the "load" event, which only occurs when every picture of the host page has loaded.
    else addEventListener("DOMContentLoaded", start, { once: true });
  },

  exit(): void {
    Debounced.flushAll();
    if ($PARAMS.platform.isSteamOS) window.close();
    else if ($PARAMS.isOffline && hosts.desktopShell) hosts.desktopShell.quit();
    else Application.onExit?.();
  },

  getPlatformSpecificGraphicsFilePath: imagePath,
  getPlatformSpecificVideoFilePath: videoPath,
  getPlatformSpecificAudioFilePath: audioPath,
  loadData,
};
