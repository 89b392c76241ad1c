import { Object_Video } from "../../objects/Object_Video";
import { GameManager } from "../../services";
import type { Command, Flag } from "../Command";
import { defaultsCommand } from "./defaultsCommand";
import { claimNumbered, eraseCommand, finderOf, type NumberedParams, putNumbered } from "./numberedObjects";
import { moveAlongPath, moveNumbered, objectCommand, perform, quietly } from "./objectCommand";
import { type ArrangementParams, arrangeObject, bringIn } from "./placing";
import { appearing, type TransitionParams, withDefaults } from "./transitions";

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
    claimNumbered(interpreter, "video", params) ??
    putNumbered(interpreter, "video", new Object_Video(), params);
  video.video = params.video?.name ?? "";
  video.loop = Boolean(params.loop ?? true);
  const usualZIndex = USUAL_Z_INDEX + interpreter.numberValueOf(params.number);
  arrangeObject(interpreter, video, params, defaults, usualZIndex);
  video.update();
  bringIn(interpreter, video, withDefaults(params, appearing(defaults)));
}

const findVideo = finderOf("video");

export const videoCommands = {
  "gs.VideoDefaults": defaultsCommand("video"),
  "gs.ShowVideo": commandShowVideo,
  "gs.EraseVideo": eraseCommand("video"),
  "gs.MoveVideo": objectCommand(findVideo, moveNumbered),
  "gs.MoveVideoPath": objectCommand(findVideo, moveAlongPath),
  "gs.RotateVideo": objectCommand(findVideo, perform("rotateObject")),
  "gs.ZoomVideo": objectCommand(findVideo, perform("zoomObject")),
  "gs.BlendVideo": objectCommand(findVideo, perform("blendObject")),
  "gs.TintVideo": objectCommand(findVideo, perform("tintObject")),
  "gs.FlashVideo": objectCommand(findVideo, perform("flashObject")),
  "gs.CropVideo": objectCommand(findVideo, perform("cropObject"), quietly),
  "gs.MaskVideo": objectCommand(findVideo, perform("maskObject")),
  "gs.VideoEffect": objectCommand(findVideo, perform("objectEffect")),
  "gs.VideoMotionBlur": objectCommand(findVideo, perform("objectMotionBlur"), quietly),
};
