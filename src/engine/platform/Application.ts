import { $PARAMS } from "../../services";
import { Debounced } from "./Debounced";
import { audioPath, imagePath, videoPath } from "./filePaths";
import { hosts } from "./hosts";
import { loadData } from "./loadData";
import { detectPlatform } from "./Platform";

/** The app as the platform sees it: when it may start, how it ends, where its files lie. */
export const Application = {
  /** Starts the game; called once, when the platform is ready. */
  onReady: null as (() => void) | null,
  /** Ends the game where neither a desktop window nor a shell does. */
  onExit: null as (() => void) | null,

  initialize(): void {
    const { process } = globalThis as { process?: { version?: string } };
    detectPlatform(navigator.userAgent, Boolean(process?.version));
    const start = (): void => Application.onReady?.();
    if (hosts.phoneBridge) hosts.phoneBridge.onReady(start);
    else if (document.readyState !== "loading") queueMicrotask(start);
    // Not the page's "load", which waits for every picture that the page has asked for.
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
