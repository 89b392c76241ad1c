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
  /** Seconds. */
  currentTime: number;
  volume: number;
  playbackRate: number;
}

/**
 * A movie that can stand wherever a bitmap can. Its owner calls `update` once a frame. One that cannot be played
 * counts as loaded, shows nothing, and still reports its end when it is stopped.
 */
export class Video {
  /** Those that play just now. They rest while the app is in the background. */
  static readonly playing: Set<Video> = new Set();

  loaded = false;
  error = false;
  disposed = false;
  /** 0 until the movie can play. */
  width = 0;
  height = 0;
  texture: Texture2D | null = null;
  /** Seconds into the movie of the frame that the texture holds. */
  lastCurrentTime = -1;
  onError: (() => void) | null = null;
  onEnded: (() => void) | null = null;
  onCanPlay: (() => void) | null = null;
  /** Whoever shows the movie: it may stand at several places, and goes on until it has left the last one. */
  readonly shownBy: Set<object> = new Set();
  videoElement: HTMLVideoElement | null;

  /** Reads a resource path; the variant for the language goes first. */
  constructor(
    public filePath = "",
    public languageCode: string | null = null,
  ) {
    const element = document.createElement("video");
    element.preload = "auto";
    element.playsInline = true;
    // Without a tap, Safari on phones plays only what is silent.
    element.muted = Platform.isSafariMobile && !hosts.phoneBridge;
    element.oncanplaythrough = () => this.finishLoading(element);
    element.onerror = (event) => this.failLoading(event);
    // The phone may pause it by itself, for instance when headphones are pulled out.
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
      this.failLoading(`no file of "${this.filePath}" plays here`);
    } else if (isReadByBridge() || $PARAMS.needsPreparation) {
      readFile(file).then(
        (bytes) => this.setSourceBytes(element, bytes, file),
        (error) => this.failLoading(error),
      );
    } else {
      // The platform reads the file by itself, and only as much of it as it plays; some phones begin when told to.
      element.src = file;
      element.load();
    }
  }

  private setSourceBytes(element: HTMLVideoElement, bytes: ArrayBuffer, file: string): void {
    if (this.disposed) return;
    const type = `video/${file.slice(file.lastIndexOf(".") + 1)}`;
    // All of it is there, but WebKit does not say then that it can play to the end.
    element.oncanplay = element.oncanplaythrough;
    element.src = URL.createObjectURL(new Blob([bytes], { type }));
  }

  /** Also called when the movie has to wait for its file on the way. */
  private finishLoading(element: HTMLVideoElement): void {
    if (this.loaded || this.disposed) return;
    this.width = element.videoWidth;
    this.height = element.videoHeight;
    this.texture = new Texture2D(this.width, this.height);
    this.loaded = true;
    this.onCanPlay?.();
  }

  /** The movie tells it, and so does whoever wanted to play it. */
  private failLoading(reason: unknown): void {
    if (this.error) return;
    console.error("ERROR: ", reason);
    this.loaded = this.error = true;
    this.onError?.();
  }

  get isPlaying(): boolean {
    return this.videoElement !== null && !this.videoElement.paused;
  }

  /** 0-1. */
  get volume(): number {
    return this.videoElement?.volume ?? 0;
  }

  set volume(volume: number) {
    if (this.videoElement) this.videoElement.volume = Math.min(Math.max(volume, 0), 1);
  }

  /** 1 is the usual speed. */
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
      // The platform refuses sound before the first tap.
      if (error.name === "NotAllowedError") this.resumeOnTap();
      // A pause may come before the movie has begun.
      else if (error.name !== "AbortError") this.failLoading(error);
    });
  }

  /** The movie stands still until the next tap. */
  private resumeOnTap(): void {
    addEventListener("pointerup", this.resume, { once: true });
  }

  /** Neither what the game has paused itself nor what is over, and nothing while the app is in the background. */
  private readonly resume = (): void => {
    if (Video.playing.has(this) && !Graphics.paused) this.play();
  };

  pause(): void {
    Video.playing.delete(this);
    if (!this.error) this.videoElement?.pause();
  }

  stop(): void {
    this.pause();
    this.onEnded?.();
  }

  /** Stops unless somebody else shows it. */
  removeViewer(viewer: object): void {
    this.shownBy.delete(viewer);
    if (this.shownBy.size === 0) this.stop();
  }

  /** Takes over the current frame of the movie when it is another one. */
  update(): void {
    const { videoElement, texture } = this;
    if (!videoElement || !texture || this.error || videoElement.currentTime === this.lastCurrentTime) return;
    texture.setImageData({ image: videoElement });
    this.lastCurrentTime = videoElement.currentTime;
  }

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

  /** The scene's video of that path, which goes on where it was saved. */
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
