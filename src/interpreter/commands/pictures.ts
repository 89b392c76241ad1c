import { GameManager } from "../../services";
import type { Command } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { StageObject } from "./changeParams";
import type { PictureParams } from "./createPicture";
import { defaultsCommand } from "./defaultsCommand";
import type { GraphicParam } from "./graphicName";
import { eraseCommand, finderOf, type NumberedParams, selectDomain } from "./numberedObjects";
import { moveAlongPath, moveNumbered, objectCommand, perform, quietly } from "./objectCommand";
import { commandPlayPictureAnimation } from "./pictureAnimation";
import { bringIn } from "./placing";
import { appearing, type TransitionParams, withDefaults } from "./transitions";

/** Shows a picture, once its image has loaded. */
function commandShowPicture(
  this: Command<PictureParams & TransitionParams & { graphic?: GraphicParam }>,
): void {
  const { interpreter, params } = this;
  selectDomain(interpreter, "picture", params);
  const picture = interpreter.createPicture(params.graphic, params);
  if (picture) bringIn(interpreter, picture, withDefaults(params, appearing(GameManager.defaults.picture)));
  else interpreter.retry();
}

const findPicture = finderOf("picture");

/** Shaking names no domain: it shakes what the last command on pictures could have meant. */
const findCurrentPicture = (
  interpreter: Component_CommandInterpreter,
  { number }: NumberedParams,
): StageObject | null => interpreter.scene.pictures[interpreter.numberValueOf(number)] ?? null;

export const pictureCommands = {
  "gs.PictureDefaults": defaultsCommand("picture"),
  "gs.ShowPicture": commandShowPicture,
  "gs.PlayPictureAnimation": commandPlayPictureAnimation,
  "gs.ErasePicture": eraseCommand("picture"),
  "gs.MovePicture": objectCommand(findPicture, moveNumbered),
  "gs.MovePicturePath": objectCommand(findPicture, moveAlongPath),
  "gs.TintPicture": objectCommand(findPicture, perform("tintObject")),
  "gs.FlashPicture": objectCommand(findPicture, perform("flashObject")),
  "gs.CropPicture": objectCommand(findPicture, perform("cropObject"), quietly),
  "gs.RotatePicture": objectCommand(findPicture, perform("rotateObject")),
  "gs.ZoomPicture": objectCommand(findPicture, perform("zoomObject")),
  "gs.BlendPicture": objectCommand(findPicture, perform("blendObject")),
  "gs.ShakePicture": objectCommand(findCurrentPicture, perform("shakeObject")),
  "gs.MaskPicture": objectCommand(findPicture, perform("maskObject")),
  "gs.PictureMotionBlur": objectCommand(findPicture, perform("objectMotionBlur")),
  "gs.PictureEffect": objectCommand(findPicture, perform("objectEffect")),
};
