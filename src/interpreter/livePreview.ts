import { CallBack } from "../engine/platform/CallBack";
import type { StoredCommand } from "../runtime/documents";
import { $PARAMS, GameManager, GlobalEventManager, Graphics } from "../services";
import type { Component_CommandInterpreter } from "./Component_CommandInterpreter";

/**
 * Called before each command of a scene that the authoring editor previews: everything up to the command in question
 * runs at once. With that one the scene stands still until a click, or for good once its animations had their time.
 */
export function approachPreviewed(interpreter: Component_CommandInterpreter, command: StoredCommand): void {
  const { preview } = $PARAMS;
  if (!preview || preview.isShown || interpreter !== interpreter.scene.interpreter) return;
  const { uid, pointer = 0, settings = {} } = preview;
  const isBefore = uid ? command.uid !== uid : interpreter.pointer < pointer;
  GameManager.tempSettings.skip = isBefore || Boolean(settings.animationDisabled);
  GameManager.tempSettings.skipTime = 0;
  if (isBefore) return;
  preview.isShown = true;
  interpreter.stop();
  GlobalEventManager.once("mouseDown", CallBack("onPreviewLeft", interpreter), null, interpreter.object);
  const seconds = Number(settings.animationTime ?? 0);
  if (settings.animationDisabled || seconds > 0) {
    preview.timeout = setTimeout(() => {
      Graphics.stopped = true;
    }, seconds * 1000);
  }
}

/** The game goes on from here as any other. */
export function leavePreview(interpreter: Component_CommandInterpreter): void {
  clearTimeout($PARAMS.preview?.timeout);
  delete $PARAMS.preview;
  GameManager.inLivePreview = false;
  GameManager.tempSettings.skip = false;
  interpreter.resume();
}
