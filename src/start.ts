import { registerClasses } from "./catalogue";
import { createServices } from "./createServices";
import { installLive2DKit } from "./engine/graphics/live2dKit";
import { coverScreen, onNextFrame } from "./engine/graphics/nextFrame";
import { Application } from "./engine/platform/Application";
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
const page = globalThis as { $HOSTS?: Hosts; $PARAMS?: Partial<RuntimeParameters> };

addStandIns();
Object.assign(hosts, page.$HOSTS);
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
