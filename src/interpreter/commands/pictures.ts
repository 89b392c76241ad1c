import { GameManager } from "../../services";
import type { Command } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import { createPicture, type PictureParams } from "./createPicture";
import { defaultsCommand } from "./defaultsCommand";
import type { GraphicParam } from "./graphicName";
import { eraseCommand, finderOf, type NumberedParams } from "./numberedObjects";
import {
  blendObject,
  blurObjectMotion,
  cropObject,
  distortObject,
  flashObject,
  maskObject,
  moveNumberedObject,
  moveObjectPath,
  rotateObject,
  type StageObject,
  shakeObject,
  tintObject,
  zoomObject,
} from "./objectAnimations";
import { objectCommand, quietly } from "./objectCommand";
import { commandPlayPictureAnimation } from "./pictureAnimation";
import { showObject } from "./placing";
import { appearing, type TransitionParams } from "./transitions";

/** Shows a picture, once its image has loaded. */
function commandShowPicture(
  this: Command<PictureParams & TransitionParams & { graphic?: GraphicParam }>,
): void {
  const { interpreter, params } = this;
  const picture = createPicture(interpreter, params.graphic, params);
  if (picture) showObject(interpreter, picture, params, appearing(GameManager.defaults.picture));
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
  "gs.MovePicture": objectCommand(findPicture, moveNumberedObject),
  "gs.MovePicturePath": objectCommand(findPicture, moveObjectPath),
  "gs.TintPicture": objectCommand(findPicture, tintObject),
  "gs.FlashPicture": objectCommand(findPicture, flashObject),
  "gs.CropPicture": objectCommand(findPicture, cropObject, quietly),
  "gs.RotatePicture": objectCommand(findPicture, rotateObject),
  "gs.ZoomPicture": objectCommand(findPicture, zoomObject),
  "gs.BlendPicture": objectCommand(findPicture, blendObject),
  "gs.ShakePicture": objectCommand(findCurrentPicture, shakeObject),
  "gs.MaskPicture": objectCommand(findPicture, maskObject),
  "gs.PictureMotionBlur": objectCommand(findPicture, blurObjectMotion),
  "gs.PictureEffect": objectCommand(findPicture, distortObject),
};
