import { CallBack } from "../engine/platform/CallBack";
import { Object_Scene } from "../objects/Object_Scene";
import type { PreviewRequest } from "../runtime/parameters";
import { $PARAMS, AudioManager, GameManager, GlobalEventManager, Graphics, SceneManager } from "../services";
import type { Component_CommandInterpreter } from "./Component_CommandInterpreter";

// The editor hears "previewWaiting" when the command that it asked for has come, "previewRestart" when things go on.

/** What is to fade in stands after two. */
const FRAMES_TO_DRAW = 4;

/**
 * Called before each command of a scene that the authoring editor previews, also where it is passed over: everything up
 * to the command in question runs at once. With that one the scene stands still until a click, or for good once its
 * animations had their time.
 */
export function skipUntilPreviewedCommand(interpreter: Component_CommandInterpreter, index: number): void {
  const { preview } = $PARAMS;
  if (!preview || preview.isShown || interpreter !== interpreter.scene.interpreter) return;
  const { uid, pointer = 0, settings = {} } = preview;
  const isBefore = uid ? interpreter.optimizedCommands()[index]?.uid !== uid : index < pointer;
  GameManager.tempSettings.skip = isBefore || Boolean(settings.animationDisabled);
  GameManager.tempSettings.skipTime = 0;
  if (isBefore) return;
  preview.isShown = true;
  interpreter.stop();
  GlobalEventManager.emit("previewWaiting", interpreter);
  GlobalEventManager.once("mouseDown", CallBack("onPreviewLeft", interpreter), null, interpreter.object);
  const seconds = Number(settings.animationTime ?? 0);
  if (settings.animationDisabled || seconds > 0) {
    preview.timeout = setTimeout(() => stopFrameLoopAfterDrawing(preview), seconds * 1000);
  }
}

/** Lets everything stand still once the picture that the command has made is drawn. */
function stopFrameLoopAfterDrawing(
  preview: PreviewRequest,
  lastFrame = Graphics.frameCount + FRAMES_TO_DRAW,
): void {
  if (preview !== $PARAMS.preview || !preview.isShown) return;
  if (Graphics.frameCount >= lastFrame) Graphics.stopped = true;
  else requestAnimationFrame(() => stopFrameLoopAfterDrawing(preview, lastFrame));
}

/** Shows what the editor asks for now, in place of the last preview or of the game that it has become. */
export function startRequestedPreview(): void {
  const { preview } = $PARAMS;
  if (!preview?.scene) return;
  // It may be the last request once more.
  clearTimeout(preview.timeout);
  preview.isShown = false;
  AudioManager.stopAllSounds();
  AudioManager.stopAllMusic();
  AudioManager.stopAllVoices();
  GameManager.setupCursor();
  GameManager.inLivePreview = true;
  GlobalEventManager.emit("previewRestart");
  if (Graphics.stopped) Graphics.restartFrameLoop();
  SceneManager.switchTo(new Object_Scene({ uid: preview.scene.uid }));
}

/** The game goes on from here as any other. */
export function leavePreview(interpreter: Component_CommandInterpreter): void {
  clearTimeout($PARAMS.preview?.timeout);
  delete $PARAMS.preview;
  GameManager.inLivePreview = false;
  GameManager.tempSettings.skip = false;
  GlobalEventManager.emit("previewRestart", interpreter);
  interpreter.resume();
}
