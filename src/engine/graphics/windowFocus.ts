import { gs } from "../../namespaces";
import { $PARAMS, Input } from "../../services";
import { isForHostPage } from "../platform/Input";
import { Platform } from "../platform/Platform";
import type { Graphics_OpenGL } from "./Graphics_OpenGL";
import { Video } from "./Video";

/** Keys that take the focus away, or scroll a page that frames this one. */
const BROWSER_KEYS = /^(Tab| |Arrow|Page|Home|End)/;

/**
 * Lets the game and its sound rest while the window has no focus or the app is in the background. A press
 * wakes it, and does no more: browsers do not always tell that the focus is back. An editor's preview and the
 * game-hosting service go on.
 */
export function pauseWithoutFocus(screen: Graphics_OpenGL): void {
  const { canvas } = screen;
  // Behind the listeners of the input, so that it forgets a press that wakes the game.
  for (const event of ["mousedown", "touchstart"]) {
    addEventListener(event, ({ target }) => {
      // The picture keeps the browser from giving it the focus, which keys need in a page that frames this one.
      if (target === canvas) canvas.focus({ preventScroll: true });
      resumeGame(screen);
    });
  }
  if ($PARAMS.preview || Platform.isAtsumaru) return;
  addEventListener("blur", () => pauseGame(screen));
  addEventListener("focus", () => resumeGame(screen));
  document.addEventListener("visibilitychange", () =>
    document.hidden ? pauseGame(screen) : resumeGame(screen),
  );
  addEventListener("keydown", (event) => {
    if (BROWSER_KEYS.test(event.key) && !isForHostPage(event)) event.preventDefault();
  });
}

function pauseGame(screen: Graphics_OpenGL): void {
  if (screen.paused) return;
  screen.paused = true;
  gs.Audio.pause();
  for (const { videoElement } of Video.playing) videoElement?.pause();
  Input.clear();
  screen.onFocusLost?.();
}

function resumeGame(screen: Graphics_OpenGL): void {
  if (!screen.paused) return;
  screen.paused = false;
  gs.Audio.resume();
  for (const video of Video.playing) video.play();
  Input.clear();
  screen.onFocusReceive?.();
}
