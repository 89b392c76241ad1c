import { Object_Video } from "../../objects/Object_Video";
import { GameManager } from "../../services";
import type { Command, Flag } from "../Command";
import { defaultsCommand } from "./defaultsCommand";
import { eraseCommand, finderOf, findStaying, type NumberedParams, putNumbered } from "./numberedObjects";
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
  tintObject,
  zoomObject,
} from "./objectAnimations";
import { objectCommand, quietly } from "./objectCommand";
import { type ArrangementParams, arrangeObject, showObject } from "./placing";
import { appearing, type TransitionParams } from "./transitions";

interface ShowVideoParams extends NumberedParams, ArrangementParams, TransitionParams {
  /** A file in "Movies". */
  video?: { name?: string | null } | null;
  /** Missing means yes. */
  loop?: Flag;
}

const USUAL_Z_INDEX = 1000;

/** Shows a movie among the pictures of the stage, or gives the one that plays there another place. */
function commandShowVideo(this: Command<ShowVideoParams>): void {
  const { interpreter, params } = this;
  const defaults = GameManager.defaults.video;
  const video =
    findStaying(interpreter, "video", params) ??
    putNumbered(interpreter, "video", new Object_Video(), params);
  video.video = params.video?.name ?? "";
  video.loop = Boolean(params.loop ?? true);
  const usualZIndex = USUAL_Z_INDEX + interpreter.numberValueOf(params.number);
  arrangeObject(interpreter, video, params, defaults, usualZIndex);
  video.update();
  showObject(interpreter, video, params, appearing(defaults));
}

const findVideo = finderOf("video");

export const videoCommands = {
  "gs.VideoDefaults": defaultsCommand("video"),
  "gs.ShowVideo": commandShowVideo,
  "gs.EraseVideo": eraseCommand("video"),
  "gs.MoveVideo": objectCommand(findVideo, moveNumberedObject),
  "gs.MoveVideoPath": objectCommand(findVideo, moveObjectPath),
  "gs.RotateVideo": objectCommand(findVideo, rotateObject),
  "gs.ZoomVideo": objectCommand(findVideo, zoomObject),
  "gs.BlendVideo": objectCommand(findVideo, blendObject),
  "gs.TintVideo": objectCommand(findVideo, tintObject),
  "gs.FlashVideo": objectCommand(findVideo, flashObject),
  "gs.CropVideo": objectCommand(findVideo, cropObject, quietly),
  "gs.MaskVideo": objectCommand(findVideo, maskObject),
  "gs.VideoEffect": objectCommand(findVideo, distortObject),
  "gs.VideoMotionBlur": objectCommand(findVideo, blurObjectMotion, quietly),
};
