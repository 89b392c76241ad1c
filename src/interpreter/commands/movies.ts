import { Sprite } from "../../engine/graphics/Sprite";
import type { Video } from "../../engine/graphics/Video";
import { GameNotifier } from "../../engine/platform/GameNotifier";
import { Rect } from "../../engine/platform/Rect";
import { GameManager, Graphics, ResourceManager } from "../../services";
import type { Command } from "../Command";

interface PlayVideoParams {
  /** A file in "Movies". */
  video?: { name?: string | null } | null;
  /** Percentages. */
  volume?: number;
  playbackRate?: number;
}

/** Plays a movie over the whole screen and waits until it is over. Who skips, and may skip movies, misses it. */
function commandPlayVideo(this: Command<PlayVideoParams>): void {
  const { interpreter, params } = this;
  const { inLivePreview, settings, tempSettings } = GameManager;
  if (tempSettings.skip && (settings.allowVideoSkip || inLivePreview)) return;
  tempSettings.skip = false;
  const video = ResourceManager.getVideo(`Movies/${params.video?.name ?? ""}`);
  if (video && !video.loaded) {
    interpreter.retryCommand();
    return;
  }
  if (video && !video.error) {
    const { volume = 100, playbackRate = 100 } = params;
    const playing = { loop: false, volume: volume / 100, playbackRate: playbackRate / 100 };
    playFullscreenMovie(video, playing, interpreter.scene, interpreter.waitForCallback());
  }
  GameNotifier.postMinorChange();
}

const ABOVE_EVERYTHING = 99999999;

type PlaybackSettings = Pick<Video, "loop" | "volume" | "playbackRate">;

/**
 * The scene keeps the movie going and lets the player end it. One that breaks off is over as well. Where else it is
 * shown, it then goes on as before.
 */
function playFullscreenMovie(
  video: Video,
  playing: PlaybackSettings,
  scene: { video: Video | null },
  onEnd: () => void,
): void {
  const { loop, volume, playbackRate } = video;
  const sprite = new Sprite(Graphics.viewport);
  sprite.video = video;
  sprite.srcRect = new Rect(0, 0, video.width, video.height);
  sprite.zoomX = Graphics.width / video.width;
  sprite.zoomY = Graphics.height / video.height;
  sprite.z = ABOVE_EVERYTHING;
  video.onEnded = video.onError = () => {
    video.onEnded = video.onError = null;
    sprite.dispose();
    scene.video = null;
    Object.assign(video, { loop, volume, playbackRate });
    if (video.shownBy.size > 0) video.play();
    onEnd();
  };
  scene.video = video;
  Object.assign(video, playing);
  if (video.videoElement) video.videoElement.currentTime = 0;
  video.play();
}

export const movieCommands = { "gs.PlayVideo": commandPlayVideo };
