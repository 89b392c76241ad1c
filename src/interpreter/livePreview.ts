import { CallBack } from "../engine/platform/CallBack";
import { Object_Scene } from "../objects/Object_Scene";
import type { PreviewRequest } from "../runtime/parameters";
import { $PARAMS, AudioManager, GameManager, GlobalEventManager, Graphics, SceneManager } from "../services";
import type { Component_CommandInterpreter } from "./Component_CommandInterpreter";

// The live preview emits two events for the authoring editor: "previewWaiting" when the requested command is reached,
// and "previewRestart" when a preview starts or ends.

/** Frames to draw before the frame loop stops. An object that fades in needs at least two. */
const FRAMES_TO_DRAW = 4;

/**
 * Skips all waits up to the command that the authoring editor has requested, then pauses the interpreter until a click.
 * If the editor limits the time for animations, the frame loop stops after this time.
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

/** Stops the frame loop once the result of the previewed command is drawn. */
function stopFrameLoopAfterDrawing(
  preview: PreviewRequest,
  lastFrame = Graphics.frameCount + FRAMES_TO_DRAW,
): void {
  if (preview !== $PARAMS.preview || !preview.isShown) return;
  if (Graphics.frameCount >= lastFrame) Graphics.stopped = true;
  else requestAnimationFrame(() => stopFrameLoopAfterDrawing(preview, lastFrame));
}

/** Starts the preview that the authoring editor requests. Ends the previous preview or the running game. */
export function startRequestedPreview(): void {
  const { preview } = $PARAMS;
  if (!preview?.scene) return;
  // The editor may send the same request object again, with the timeout and state of the previous preview.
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

/** Ends the preview. The game continues normally from the previewed command. */
export function leavePreview(interpreter: Component_CommandInterpreter): void {
  clearTimeout($PARAMS.preview?.timeout);
  delete $PARAMS.preview;
  GameManager.inLivePreview = false;
  GameManager.tempSettings.skip = false;
  GlobalEventManager.emit("previewRestart", interpreter);
  interpreter.resume();
}
