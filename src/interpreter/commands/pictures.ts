/*
 * Maps the names of picture commands to the functions that carry them out. Most entries combine a
 * finder, which turns the command's parameters into a picture, with an action applied to that
 * picture; showing, animating, erasing and setting defaults have handlers of their own. Commands
 * share the scene's selected picture domain, so a command that selects one also affects a later
 * command that does not.
 */
import { GameManager } from "../../services";
import type { Command } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { StageObject } from "./changeParams";
import type { PictureParams } from "./createPicture";
import { defaultsCommand } from "./defaultsCommand";
import type { GraphicParam } from "./graphicName";
import { createFinder, erasureCommand, type NumberedParams, selectDomain } from "./numberedObjects";
import {
  interpreterMethod,
  moveAlongPath,
  moveToPosition,
  objectCommand,
  withoutNotification,
} from "./objectCommand";
import { commandPlayPictureAnimation } from "./pictureAnimation";
import { showAtPosition } from "./placing";
import { appearDefaults, type TransitionParams, withDefaults } from "./transitions";

/** Shows a picture, once its image has loaded. */
function commandShowPicture(
  this: Command<PictureParams & TransitionParams & { graphic?: GraphicParam }>,
): void {
  const { interpreter, params } = this;
  // The domain is selected before the picture is created, and it stays selected for a following
  // "gs.ShakePicture".
  selectDomain(interpreter, "picture", params);
  const picture = interpreter.createPicture(params.graphic, params);
  // Defaults are filled in only once there is a picture. Until then the command is retried, and
  // nothing is placed or shown.
  if (picture)
    showAtPosition(interpreter, picture, withDefaults(params, appearDefaults(GameManager.defaults.picture)));
  else interpreter.retryCommand();
}

/**
 * Used by the entries below that act on an existing picture, except for shaking.
 */
const findPicture = createFinder("picture");

/** "gs.ShakePicture" has no domain parameter, so it uses the domain of the previous picture command. */
const findCurrentPicture = (
  interpreter: Component_CommandInterpreter,
  { number }: NumberedParams,
): StageObject | null => interpreter.scene.pictures[interpreter.numberValueOf(number)] ?? null;

/**
 * A new command that changes an existing picture needs a finder and an action with the
 * interpreter, the object and the parameters, like `moveToPosition`. Cropping alone passes
 * `withoutNotification` as a third argument. Shaking must keep `findCurrentPicture`, because its
 * parameters cannot name a domain.
 */
export const pictureCommands = {
  "gs.PictureDefaults": defaultsCommand("picture"),
  "gs.ShowPicture": commandShowPicture,
  "gs.PlayPictureAnimation": commandPlayPictureAnimation,
  "gs.ErasePicture": erasureCommand("picture"),
  "gs.MovePicture": objectCommand(findPicture, moveToPosition),
  "gs.MovePicturePath": objectCommand(findPicture, moveAlongPath),
  "gs.TintPicture": objectCommand(findPicture, interpreterMethod("tintObject")),
  "gs.FlashPicture": objectCommand(findPicture, interpreterMethod("flashObject")),
  "gs.CropPicture": objectCommand(findPicture, interpreterMethod("cropObject"), withoutNotification),
  "gs.RotatePicture": objectCommand(findPicture, interpreterMethod("rotateObject")),
  "gs.ZoomPicture": objectCommand(findPicture, interpreterMethod("zoomObject")),
  "gs.BlendPicture": objectCommand(findPicture, interpreterMethod("blendObject")),
  "gs.ShakePicture": objectCommand(findCurrentPicture, interpreterMethod("shakeObject")),
  "gs.MaskPicture": objectCommand(findPicture, interpreterMethod("maskObject")),
  "gs.PictureMotionBlur": objectCommand(findPicture, interpreterMethod("objectMotionBlur")),
  "gs.PictureEffect": objectCommand(findPicture, interpreterMethod("objectEffect")),
};
