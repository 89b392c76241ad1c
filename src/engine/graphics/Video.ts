import { $PARAMS, Graphics, ResourceManager } from "../../services";
import { videoPath } from "../platform/filePaths";
import { hosts } from "../platform/hosts";
import { clampPlaybackRate } from "../platform/numbers";
import { Platform } from "../platform/Platform";
import { isReadByBridge, readFile } from "../platform/readFile";
import { Texture2D } from "./Texture2D";

interface VideoBundle {
  filePath: string;
  loop: boolean;
  isPlaying: boolean;
  /** Playback position in seconds. */
  currentTime: number;
  volume: number;
  playbackRate: number;
}

/**
 * A movie, which can be used in place of a `Bitmap`. Its owner calls `update` once per frame. A movie that cannot be
 * played counts as loaded, shows nothing and still calls `onEnded` when it is stopped.
 */
export class Video {
  /** Videos that should be playing; they pause while the app is in the background. */
  static readonly playing: Set<Video> = new Set();

  loaded = false;
  error = false;
  disposed = false;
  /** Width in pixels; 0 until the movie can play. */
  width = 0;
  height = 0;
  texture: Texture2D | null = null;
  /** Always 0. A `Bitmap` counts its changes in this field, but `update` uploads each new video frame anyway. */
  readonly sequenceNumber = 0;
  /** Playback position, in seconds, of the video frame that the texture contains. */
  lastCurrentTime = -1;
  onError: (() => void) | null = null;
  onEnded: (() => void) | null = null;
  onCanPlay: (() => void) | null = null;
  /** Objects that show the movie. The movie stops when the last one is removed. */
  readonly shownBy: Set<object> = new Set();
  videoElement: HTMLVideoElement | null;

  /** Loads the movie of a resource path, preferably its version for `languageCode`. */
  constructor(
    public filePath = "",
    public languageCode: string | null = null,
  ) {
    const element = document.createElement("video");
    element.preload = "auto";
    element.playsInline = true;
    // Before the first tap, Safari on phones plays only muted videos.
    element.muted = Platform.isSafariMobile && !hosts.phoneBridge;
    element.oncanplaythrough = () => this.finishLoading(element);
    element.onerror = (event) => this.failLoading(event);
    // The phone may pause the movie, for instance when headphones are unplugged.
    element.onpause = () => this.resumeOnTap();
    element.onended = () => {
      Video.playing.delete(this);
      this.onEnded?.();
    };
    this.videoElement = element;
    this.load(element);
  }

  private load(element: HTMLVideoElement): void {
    const file = videoPath(this.filePath, this.languageCode);
    if (!file) {
      this.failLoading(`"${this.filePath}" has no file in a format that this browser plays`);
    } else if (isReadByBridge() || $PARAMS.needsPreparation) {
      readFile(file).then(
        (bytes) => this.setSourceBytes(element, bytes, file),
        (error) => this.failLoading(error),
      );
    } else {
      // The browser loads the file while the movie plays. Some phones begin to load only after `load()`.
      element.src = file;
      element.load();
    }
  }

  private setSourceBytes(element: HTMLVideoElement, bytes: ArrayBuffer, file: string): void {
    if (this.disposed) return;
    const type = `video/${file.slice(file.lastIndexOf(".") + 1)}`;
    // WebKit does not fire `canplaythrough` for a blob, although the whole file is already in memory.
    element.oncanplay = element.oncanplaythrough;
    element.src = URL.createObjectURL(new Blob([bytes], { type }));
  }

  /**
   * Creates the texture when the movie can play. Later calls do nothing, because browsers fire `canplaythrough` again
   * after each interruption of the download.
   */
  private finishLoading(element: HTMLVideoElement): void {
    if (this.loaded || this.disposed) return;
    this.width = element.videoWidth;
    this.height = element.videoHeight;
    this.texture = new Texture2D(this.width, this.height);
    this.loaded = true;
    this.onCanPlay?.();
  }

  /**
   * Logs the error and marks the movie as loaded. Only the first call has an effect, because the `error` event and a
   * failed `play()` may both report an error.
   */
  private failLoading(reason: unknown): void {
    if (this.error) return;
    console.error("ERROR: ", reason);
    this.loaded = this.error = true;
    this.onError?.();
  }

  get isPlaying(): boolean {
    return this.videoElement !== null && !this.videoElement.paused;
  }

  /** Volume, 0-1. */
  get volume(): number {
    return this.videoElement?.volume ?? 0;
  }

  set volume(volume: number) {
    if (this.videoElement) this.videoElement.volume = Math.min(Math.max(volume, 0), 1);
  }

  /** Speed factor; 1 is normal speed. */
  get playbackRate(): number {
    return this.videoElement?.playbackRate ?? 1;
  }

  set playbackRate(rate: number) {
    if (this.videoElement) this.videoElement.playbackRate = clampPlaybackRate(rate);
  }

  get loop(): boolean {
    return this.videoElement?.loop ?? false;
  }

  set loop(loop: boolean) {
    if (this.videoElement) this.videoElement.loop = loop;
  }

  play(): void {
    if (this.error || !this.videoElement) return;
    Video.playing.add(this);
    this.videoElement.play().catch((error: Error) => {
      // The browser refuses to play sound before the first tap.
      if (error.name === "NotAllowedError") this.resumeOnTap();
      // `AbortError` only means that the movie was paused before it began.
      else if (error.name !== "AbortError") this.failLoading(error);
    });
  }

  /** Resumes the movie at the next tap. */
  private resumeOnTap(): void {
    addEventListener("pointerup", this.resume, { once: true });
  }

  /** Resumes the movie unless the game has paused it, it has ended or the app is in the background. */
  private readonly resume = (): void => {
    if (Video.playing.has(this) && !Graphics.paused) this.play();
  };

  pause(): void {
    Video.playing.delete(this);
    if (!this.error) this.videoElement?.pause();
  }

  /** Pauses the movie and calls `onEnded`. */
  stop(): void {
    this.pause();
    this.onEnded?.();
  }

  /** Stops the movie when no other object shows it. */
  removeViewer(viewer: object): void {
    this.shownBy.delete(viewer);
    if (this.shownBy.size === 0) this.stop();
  }

  /** Uploads the current video frame if it has changed. */
  update(): void {
    const { videoElement, texture } = this;
    if (!videoElement || !texture || this.error || videoElement.currentTime === this.lastCurrentTime) return;
    texture.setImageData({ image: videoElement });
    this.lastCurrentTime = videoElement.currentTime;
  }

  /** Returns the texture, or null until the movie can play. Only `update` refreshes the pixels. */
  updateTexture(): Texture2D | null {
    return this.texture;
  }

  dispose(): void {
    const { videoElement } = this;
    if (!videoElement) return;
    this.disposed = true;
    Video.playing.delete(this);
    this.texture?.dispose();
    this.texture = null;
    videoElement.oncanplaythrough = videoElement.onerror = videoElement.onended = videoElement.onpause = null;
    videoElement.pause();
    if (videoElement.src.startsWith("blob:")) URL.revokeObjectURL(videoElement.src);
    videoElement.removeAttribute("src");
    videoElement.load();
    this.videoElement = null;
  }

  static toDataBundle(video: Video): VideoBundle {
    const { filePath, loop, isPlaying, volume, playbackRate } = video;
    return {
      filePath,
      loop,
      isPlaying,
      currentTime: video.videoElement?.currentTime ?? 0,
      volume,
      playbackRate,
    };
  }

  /** Returns the resource manager's video for the saved path, at the saved position. Plays it if it was playing. */
  static fromDataBundle(bundle: Partial<VideoBundle>): Video | null {
    if (!bundle.filePath) return null;
    const video = ResourceManager.getVideo(bundle.filePath);
    if (!video) return null;
    video.loop = bundle.loop ?? false;
    video.volume = bundle.volume ?? 1;
    video.playbackRate = bundle.playbackRate ?? 1;
    video.videoElement!.currentTime = bundle.currentTime ?? 0;
    if (bundle.isPlaying) video.play();
    return video;
  }
}
