import { registerClasses } from "./catalogue";
import { createServices } from "./createServices";
import { type EarlyPicture, keepEarlyPicture } from "./engine/graphics/earlyPicture";
import { type KnownPicture, knownPictures } from "./engine/graphics/knownPictures";
import { installLive2DKit } from "./engine/graphics/live2dKit";
import { coverScreen, onNextFrame } from "./engine/graphics/nextFrame";
import { Application } from "./engine/platform/Application";
import { documentsAtHand, type StoredDocument } from "./engine/platform/Data";
import { type Hosts, hosts } from "./engine/platform/hosts";
import { showNotice } from "./engine/platform/notice";
import { publishGlobals } from "./globals";
import { startGame } from "./main";
import type { RuntimeParameters } from "./runtime/parameters";
import { SceneManager } from "./services";
import { addStandIns } from "./standIns";

const CANNOT_START =
  "Veyla tidak bisa dimulai di browser ini. Perbarui browser atau sistem ponselmu, atau ketuk untuk mencoba lagi.";

/** What the host page may define before this script runs. */
const page = globalThis as unknown as {
  $HOSTS?: Hosts;
  $PARAMS?: Partial<RuntimeParameters>;
  $PICTURE?: EarlyPicture;
  /** Without it the game reads one document after the other. */
  $START?: { documents: Record<string, StoredDocument>; pictures: Record<string, KnownPicture> };
};

addStandIns();
Object.assign(hosts, page.$HOSTS);
if (page.$PICTURE) keepEarlyPicture(page.$PICTURE);
fill(documentsAtHand, page.$START?.documents);
fill(knownPictures, page.$START?.pictures);
installLive2DKit(hosts.live2DKit ?? null);
registerClasses();
createServices(page.$PARAMS);
publishGlobals();

Application.onExit = () => {
  // A page cannot close itself; it begins anew, at the title.
  if (hosts.phoneBridge?.closeApp) hosts.phoneBridge.closeApp();
  else location.reload();
};
Application.onReady = () => {
  coverScreen(true);
  startGame().then(liftCover, (error: Error) => {
    coverScreen(false);
    console.error("[Main] the game cannot start", error);
    showNotice(CANNOT_START, () => location.reload());
  });
};
Application.initialize();

function fill<Entry>(map: Map<string, Entry>, entries: Record<string, Entry> = {}): void {
  for (const [name, entry] of Object.entries(entries)) map.set(name, entry);
}

/** The page may show something of its own until the first scene runs. */
function liftCover(): void {
  if (SceneManager.scene?.loading ?? true) {
    onNextFrame(liftCover);
    return;
  }
  coverScreen(false);
  const cover = document.getElementById("cover");
  if (!cover) return;
  cover.style.opacity = "0";
  cover.addEventListener("transitionend", () => cover.remove());
}
