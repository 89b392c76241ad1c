import { CallBack } from "../engine/platform/CallBack";
import { Object_Scene } from "../objects/Object_Scene";
import { $PARAMS, AudioManager, GameManager, GlobalEventManager, Graphics, SceneManager } from "../services";
import type { Component_CommandInterpreter } from "./Component_CommandInterpreter";
import type { LivePreviewInfo } from "./LivePreviewInfo";

// The live preview emits two events for the authoring editor: "previewWaiting" when the requested command is reached,
// and "previewRestart" when a preview starts or ends.

/** Frames to draw before the frame loop stops. An object that fades in needs at least two. */
const FRAMES_TO_DRAW = 4;
const FRAME_MS = 1000 / 60;

/**
 * Skips all waits up to the command that the authoring editor has requested, then pauses the interpreter until a click.
 * If the editor limits the time for animations, the frame loop stops after this time.
 */
export function skipUntilPreviewedCommand(interpreter: Component_CommandInterpreter, index: number): void {
  const { previewData, previewInfo } = interpreter;
  if (!previewData || interpreter !== interpreter.scene.interpreter) return;
  const { uid, pointer = 0, settings = {} } = previewData;
  const isBefore = uid ? interpreter.optimizedCommands()[index]?.uid !== uid : index < pointer;
  GameManager.tempSettings.skip = isBefore || Boolean(settings.animationDisabled);
  GameManager.tempSettings.skipTime = 0;
  if (isBefore) return;
  previewInfo.waiting = true;
  GlobalEventManager.emit("previewWaiting", interpreter);
  GlobalEventManager.once("mouseDown", CallBack("onPreviewLeft", interpreter), null, interpreter.object, 1);
  const seconds = Number(settings.animationTime ?? 0);
  if (settings.animationDisabled || seconds > 0) {
    previewInfo.timeout = setTimeout(() => stopFrameLoopAfterDrawing(previewInfo), seconds * 1000);
  }
}

/** Stops the frame loop once the result of the previewed command is drawn. */
function stopFrameLoopAfterDrawing(
  info: LivePreviewInfo,
  lastFrame = Graphics.frameCount + FRAMES_TO_DRAW,
): void {
  if (Graphics.frameCount >= lastFrame) Graphics.stopped = true;
  else info.timeout = setTimeout(() => stopFrameLoopAfterDrawing(info, lastFrame), FRAME_MS);
}

/** Starts the preview that the authoring editor requests. Ends the previous preview or the running game. */
export function startRequestedPreview({ previewInfo }: Component_CommandInterpreter): void {
  const { preview } = $PARAMS;
  if (!preview?.scene) return;
  preview.hasEnded = false;
  clearTimeout(previewInfo.timeout);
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
  const { previewData, previewInfo } = interpreter;
  clearTimeout(previewInfo.timeout);
  previewInfo.waiting = false;
  if (previewData) previewData.hasEnded = true;
  GameManager.tempSettings.skip = false;
  GlobalEventManager.emit("previewRestart", interpreter);
}
