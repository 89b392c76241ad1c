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

/** What the host page may define before this script runs. */
const page = globalThis as unknown as {
  $HOSTS?: Hosts;
  $PARAMS?: Partial<RuntimeParameters>;
  $PICTURE?: PreloadedFile<LoadedPicture>;
  /** Missing if the browser has blocked the page's own scripts, for example because a proxy has changed them. */
  $START?: PreloadedFile<PreloadedDocuments>;
  SceneManager?: object;
};

// The page asks anew for a script that is long on its way. Then both may come.
if (!page.SceneManager) start();

function start(): void {
  addPolyfills();
  Object.assign(hosts, page.$HOSTS);
  if (page.$PICTURE) setPreloadedPicture(page.$PICTURE);
  installLive2DKit(hosts.live2DKit ?? null);
  registerClasses();
  createServices(page.$PARAMS);
  // A page lays out its own screens before there is one.
  Object.assign(Graphics, $PARAMS.resolution);
  publishGlobals();

  Application.onExit = () => {
    // A page cannot close itself; it begins anew, at the title.
    if (hosts.phoneBridge?.closeApp) hosts.phoneBridge.closeApp();
    else location.reload();
  };
  Application.onReady = async () => {
    setScreenCovered(true);
    try {
      await registerPreloadedDocuments(page.$START ?? { file: "data/start.js", loading: Promise.reject() });
      await Main.start();
      await waitUntilSceneRuns();
      // Nothing has been drawn yet, and the phone's driver may refuse the program that draws pictures.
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
    const look = (): void => {
      if (SceneManager.scene?.loading ?? true) onNextFrame(look);
      else resolve();
    };
    look();
  });
}

/** Until now the page may have shown something of its own. */
function fadeOutCover(): void {
  setScreenCovered(false);
  const cover = document.getElementById("cover");
  if (!cover) return;
  // A hidden page fades nothing.
  if (document.hidden) cover.remove();
  cover.style.opacity = "0";
  // What is tapped now is meant for the title.
  cover.style.pointerEvents = "none";
  cover.addEventListener("transitionend", () => cover.remove());
}
