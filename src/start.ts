import { registerClasses } from "./catalogue";
import { createServices } from "./createServices";
import { Effect } from "./engine/graphics/Effect";
import { installLive2DKit } from "./engine/graphics/live2dKit";
import { onNextFrame, setScreenCovered } from "./engine/graphics/nextFrame";
import type { LoadedPicture } from "./engine/graphics/pictureFile";
import { setPreloadedPicture } from "./engine/graphics/preloadedPicture";
import { Application } from "./engine/platform/Application";
import { type Hosts, hosts } from "./engine/platform/hosts";
import { builtInNotices, showNotice } from "./engine/platform/notice";
import type { PreloadedFile } from "./engine/platform/preloadedFile";
import { publishGlobals } from "./globals";
import { Main } from "./main";
import { addPolyfills } from "./polyfills";
import { type PreloadedDocuments, registerPreloadedDocuments } from "./preloadedDocuments";
import type { RuntimeParameters } from "./runtime/parameters";
import { $PARAMS, Graphics, SceneManager } from "./services";

/** Global variables that the host page can define before the game's bundle runs. */
const page = globalThis as unknown as {
  $HOSTS?: Hosts;
  $PARAMS?: Partial<RuntimeParameters>;
  $PICTURE?: PreloadedFile<LoadedPicture>;
  /** Missing if the browser has blocked the host page's own scripts, for example after a proxy changed them. */
  $START?: PreloadedFile<PreloadedDocuments>;
  SceneManager?: object;
};

// The host page requests this bundle again if it takes long to load. Only the first copy that runs starts the game.
if (!page.SceneManager) start();

function start(): void {
  addPolyfills();
  Object.assign(hosts, page.$HOSTS);
  if (page.$PICTURE) setPreloadedPicture(page.$PICTURE);
  installLive2DKit(hosts.live2DKit ?? null);
  registerClasses();
  createServices(page.$PARAMS);
  // Set the size now, because host pages need it before `Graphics` is initialized.
  Object.assign(Graphics, $PARAMS.resolution);
  publishGlobals();

  Application.onExit = () => {
    // A browser tab cannot close itself, so the game restarts at the title.
    if (hosts.phoneBridge?.closeApp) hosts.phoneBridge.closeApp();
    else location.reload();
  };
  Application.onReady = async () => {
    setScreenCovered(true);
    try {
      await registerPreloadedDocuments(page.$START ?? { file: "data/start.js", loading: Promise.reject() });
      await Main.start();
      await waitUntilSceneRuns();
      // Compile the shader for pictures now, so that the player is told if the phone's driver rejects it.
      Effect.get(Effect.fragmentShaderInfos.texture_color.id).use();
      fadeOutCover();
    } catch (error) {
      Graphics.stopped = true;
      setScreenCovered(false);
      console.error("[Main] the game cannot start", error);
      showNotice(builtInNotices.cannotStart, () => location.reload());
    }
  };
  Application.initialize();
}

function waitUntilSceneRuns(): Promise<void> {
  return new Promise((resolve) => {
    const resolveIfSceneRuns = (): void => {
      if (SceneManager.scene?.loading ?? true) onNextFrame(resolveIfSceneRuns);
      else resolve();
    };
    resolveIfSceneRuns();
  });
}

/** Shows the game by fading out the host page's cover. */
function fadeOutCover(): void {
  setScreenCovered(false);
  const cover = document.getElementById("cover");
  if (!cover) return;
  // Browsers run no transitions in a hidden tab, so the cover would only fade out when the player returns.
  if (document.hidden) cover.remove();
  cover.style.opacity = "0";
  // A tap during the transition is meant for the title screen, not for the cover.
  cover.style.pointerEvents = "none";
  cover.addEventListener("transitionend", () => cover.remove());
}
