import { Sprite } from "../../engine/graphics/Sprite";
import type { Video } from "../../engine/graphics/Video";
import { GameNotifier } from "../../engine/platform/GameNotifier";
import { Rect } from "../../engine/platform/Rect";
import { activePreview } from "../../runtime/parameters";
import { GameManager, Graphics, ResourceManager } from "../../services";
import type { Command } from "../Command";

interface PlayVideoParams {
  /** A file in "Movies". */
  video?: { name?: string | null } | null;
  /** Percentages. */
  volume?: number;
  playbackRate?: number;
}

/**
 * Plays a movie on the whole screen and waits for its end. While the player skips, the movie is omitted if the settings
 * allow that; otherwise the skipping stops.
 */
function commandPlayVideo(this: Command<PlayVideoParams>): void {
  const { interpreter, params } = this;
  const { settings, tempSettings } = GameManager;
  if (tempSettings.skip && (settings.allowVideoSkip || activePreview())) return;
  tempSettings.skip = false;
  const video = ResourceManager.getVideo(`Movies/${params.video?.name ?? ""}`);
  if (video && !video.loaded) {
    interpreter.retryCommand();
    return;
  }
  if (video && !video.error) {
    const { volume = 100, playbackRate = 100 } = params;
    const playback = { loop: false, volume: volume / 100, playbackRate: playbackRate / 100 };
    playFullscreenMovie(video, playback, interpreter.scene, interpreter.waitForCallback());
  }
  GameNotifier.postMinorChange();
}

const ABOVE_EVERYTHING = 99999999;

type PlaybackSettings = Pick<Video, "loop" | "volume" | "playbackRate">;

/**
 * Plays `video` on the whole screen until it ends, fails or the player stops it. Afterwards, restores the playback
 * settings, since other objects may show the same video.
 */
function playFullscreenMovie(
  video: Video,
  playback: PlaybackSettings,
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
  Object.assign(video, playback);
  if (video.videoElement) video.videoElement.currentTime = 0;
  video.play();
}

export const movieCommands = { "gs.PlayVideo": commandPlayVideo };
