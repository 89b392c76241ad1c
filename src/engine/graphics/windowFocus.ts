import { gs } from "../../namespaces";
import { $PARAMS, Input } from "../../services";
import { isForHostPage } from "../platform/Input";
import { Platform } from "../platform/Platform";
import type { Graphics_OpenGL } from "./Graphics_OpenGL";
import { Video } from "./Video";

/** Keys with which browsers move the focus or scroll the host page. */
const BROWSER_KEYS = /^(Tab| |Arrow|Page|Home|End)/;

/**
 * Pauses the game and its sound when the window loses the focus or the app goes to the background, and resumes them
 * afterwards. Browsers do not always report a regained focus, so a tap also resumes the game; this tap has no other
 * effect. The game never pauses in an editor's preview or if the host page provides a `hostingService`.
 */
export function pauseWithoutFocus(screen: Graphics_OpenGL): void {
  const { canvas } = screen;
  // These listeners must run after those of `Input`, so that `resumeGame` can remove the tap from `Input`.
  for (const event of ["mousedown", "touchstart"]) {
    addEventListener(event, ({ target }) => {
      // An embedded game receives keys only with the focus, which the canvas does not get automatically.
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
