/*
 * Builds the commands that show, erase, move and alter movies on the stage, each movie being
 * addressed by a number. Showing a video reuses an object or puts a new one under that number,
 * then applies the command's parameters together with the defaults held in
 * `GameManager.defaults.video`. Commands that change a video already on the stage pair one shared
 * finder with an operation, so they contain no video-specific logic.
 */
import { Object_Video } from "../../objects/Object_Video";
import { GameManager } from "../../services";
import type { Command, Flag } from "../Command";
import { defaultsCommand } from "./defaultsCommand";
import {
  createFinder,
  erasureCommand,
  type NumberedParams,
  putNumberedObject,
  selectReusableObject,
} from "./numberedObjects";
import {
  interpreterMethod,
  moveAlongPath,
  moveToPosition,
  objectCommand,
  withoutNotification,
} from "./objectCommand";
import { type ArrangementParams, arrangeObject, showAtPosition } from "./placing";
import { appearDefaults, type TransitionParams, withDefaults } from "./transitions";

interface ShowVideoParams extends NumberedParams, ArrangementParams, TransitionParams {
  /** A file in "Movies". */
  video?: { name?: string | null } | null;
  /** Defaults to true. */
  loop?: Flag;
}

const DEFAULT_Z_INDEX = 1000;

/** Shows a movie as an object on the stage, or changes the existing object with this number. */
function commandShowVideo(this: Command<ShowVideoParams>): void {
  const { interpreter, params } = this;
  const defaults = GameManager.defaults.video;
  const video =
    selectReusableObject(interpreter, "video", params) ??
    putNumberedObject(interpreter, "video", new Object_Video(), params);
  // Without a chosen file the name becomes an empty string, which also replaces the name left in a
  // reused object.
  video.video = params.video?.name ?? "";
  // Only a missing or null flag falls back to looping, because `??` keeps a stored 0 or false.
  video.loop = Boolean(params.loop ?? true);
  // Video 3 gets 1000 + 3 = 1003, so a higher number means a higher usual z-index.
  const usualZIndex = DEFAULT_Z_INDEX + interpreter.numberValueOf(params.number);
  arrangeObject(interpreter, video, params, defaults, usualZIndex);
  video.update();
  showAtPosition(interpreter, video, withDefaults(params, appearDefaults(defaults)));
}

const findVideo = createFinder("video");

export const videoCommands = {
  "gs.VideoDefaults": defaultsCommand("video"),
  "gs.ShowVideo": commandShowVideo,
  "gs.EraseVideo": erasureCommand("video"),
  "gs.MoveVideo": objectCommand(findVideo, moveToPosition),
  "gs.MoveVideoPath": objectCommand(findVideo, moveAlongPath),
  "gs.RotateVideo": objectCommand(findVideo, interpreterMethod("rotateObject")),
  "gs.ZoomVideo": objectCommand(findVideo, interpreterMethod("zoomObject")),
  "gs.BlendVideo": objectCommand(findVideo, interpreterMethod("blendObject")),
  "gs.TintVideo": objectCommand(findVideo, interpreterMethod("tintObject")),
  "gs.FlashVideo": objectCommand(findVideo, interpreterMethod("flashObject")),
  "gs.CropVideo": objectCommand(findVideo, interpreterMethod("cropObject"), withoutNotification),
  "gs.MaskVideo": objectCommand(findVideo, interpreterMethod("maskObject")),
  "gs.VideoEffect": objectCommand(findVideo, interpreterMethod("objectEffect")),
  "gs.VideoMotionBlur": objectCommand(findVideo, interpreterMethod("objectMotionBlur"), withoutNotification),
};
