import { ResourceManager } from "../../services";
import { audioPath } from "../platform/filePaths";
import { readFile } from "../platform/readFile";
import { Audio } from "./Audio";
import { AudioPlayback } from "./AudioPlayback";
import { type DecodedAudio, DecodedSource } from "./DecodedSource";
import { type LoopRange, readLoopRange } from "./loopTags";
import type { SoundSource } from "./SoundSource";

export interface AudioBufferBundle {
  filePath: string;
  loop: boolean;
  volume: number;
  playbackRate: number;
  currentTime: number;
  isPlaying: boolean;
}

/**
 * One sound file, read and decoded once, which it tells with "finishDecode". It plays as music, with fades counted in
 * frames, and lends its sound to any number of `AudioBufferReference`s. A file that cannot be read or decoded counts as
 * loaded and stays silent.
 */
export class AudioBuffer extends AudioPlayback {
  loaded = false;
  error = false;
  disposed = false;
  /** On its way out: it is over with the end of its fade. */
  isStopping = false;
  decodedBuffer: DecodedAudio | null = null;
  /** The stretch that repeats; null repeats the whole sound. */
  protected loopRange: LoopRange | null = null;
  private fadeLevel_ = 1;
  private fadeStep = 0;
  private fadeFrames = 0;
  /** What is left of a play that ends by itself, and of that the frames in which it fades out. */
  private playFrames = 0;
  private fadeOutFrames = 0;

  /** Runs when the sound is decoded, before "finishDecode" is told. */
  onFinishDecode?(buffer: this): void;
  /** Runs when the sound has risen to its volume. */
  onFadeInEnd?(buffer: this): void;

  /** Takes a resource path: folder and file name without extension. */
  constructor(public filePath = "") {
    super();
    if (filePath) this.load();
    else this.loaded = true;
  }

  static toDataBundle(buffer: AudioBuffer): AudioBufferBundle {
    const { filePath, loop, volume, playbackRate, currentTime } = buffer;
    // Music that fades out is over by the time that the game goes on.
    const isPlaying = buffer.isPlaying && !buffer.isStopping;
    return { filePath, loop, volume, playbackRate, currentTime, isPlaying };
  }

  /** The buffer of that file, which goes on from where it was saved. */
  static fromDataBundle(bundle: AudioBufferBundle): AudioBuffer | null {
    if (!bundle.filePath) return null;
    return ResourceManager.getAudioBuffer(bundle.filePath).resumeFrom(bundle);
  }

  /** Takes up what was saved of it. */
  resumeFrom({ volume, playbackRate, loop, isPlaying, currentTime }: AudioBufferBundle): this {
    this.volume = volume;
    this.playbackRate = playbackRate;
    this.loop = loop;
    this.play(0, 0, 0, currentTime);
    // It keeps its place for whoever lets it go on.
    if (!isPlaying) this.halt();
    return this;
  }

  override get duration(): number {
    return this.decodedBuffer?.duration ?? 0;
  }

  protected override createSource(context: AudioContext): SoundSource | null {
    return this.decodedBuffer ? new DecodedSource(context, this.decodedBuffer, this.loopRange) : null;
  }

  protected override get fadeLevel(): number {
    return this.fadeLevel_;
  }

  /**
   * Plays from a position in seconds, rising from silence over the fade. With a number of frames to play it falls
   * silent after them, the fade at the end included.
   */
  play(fadeInFrames = 0, playFrames = 0, fadeOutFrames = 0, position = 0): void {
    if (this.error || this.disposed) return;
    this.setFadeLevel(fadeInFrames > 0 ? 0 : 1);
    this.startAt(position);
    this.playFrames = playFrames;
    this.fadeOutFrames = fadeOutFrames;
    this.fadeTo(1, fadeInFrames);
  }

  /** Plays on from where it was stopped. */
  resume(fadeInFrames = 0): void {
    this.play(fadeInFrames, 0, 0, this.currentTime);
  }

  /** Counts as playing until the fade is over. */
  stop(fadeOutFrames = 0): void {
    if (fadeOutFrames > 0 && this.playing) {
      this.isStopping = true;
      this.fadeTo(0, fadeOutFrames);
    } else {
      this.halt();
    }
  }

  /** Changes the level that is heard, 0 to 1, while the sound plays on. */
  fadeTo(level: number, frames: number): void {
    this.fadeFrames = Math.ceil(frames);
    if (this.fadeFrames > 0) this.fadeStep = (level - this.fadeLevel_) / this.fadeFrames;
    else this.setFadeLevel(level);
  }

  /** One frame of a fade, and of a play that ends by itself. */
  update(): void {
    if (this.playFrames > 0 && --this.playFrames <= this.fadeOutFrames) {
      this.stop(this.playFrames);
      this.playFrames = 0;
    }
    if (this.fadeFrames <= 0) return;
    this.fadeFrames--;
    this.setFadeLevel(Math.min(Math.max(this.fadeLevel_ + this.fadeStep, 0), 1));
    if (this.fadeFrames > 0) return;
    if (this.isStopping) this.halt();
    else if (this.fadeStep > 0) this.onFadeInEnd?.(this);
  }

  /** Every sound is decoded by itself. For whoever comes late, this tells it again. */
  decode(): void {
    if (!this.loaded || this.error || this.disposed) return;
    this.onFinishDecode?.(this);
    this.emit("finishDecode");
  }

  /** Calls back when the sound can be heard; never for a file that fails. */
  whenDecoded(callback: () => void): void {
    if (this.decodedBuffer) callback();
    else this.once("finishDecode", null, callback);
  }

  override halt(): void {
    super.halt();
    this.isStopping = false;
    this.fadeFrames = 0;
    this.playFrames = 0;
    if (this.disposed) this.releaseSound();
  }

  /** What fades out is heard to its end. */
  dispose(): void {
    this.disposed = true;
    if (!this.isStopping) this.halt();
  }

  /** It is over for good. */
  protected releaseSound(): void {
    this.decodedBuffer = null;
    this.handlerList = {};
  }

  private setFadeLevel(level: number): void {
    this.fadeLevel_ = level;
    this.updateGain();
  }

  private load(): void {
    const path = audioPath(this.filePath);
    if (!path) {
      // The game says itself that no such file ships, so that is no news.
      this.loaded = true;
      this.error = true;
      return;
    }
    readFile(path)
      .then((bytes) => this.decodeFile(bytes, path))
      .catch((error) => this.handleFailure(error));
  }

  private decodeFile(bytes: ArrayBuffer, path: string): void {
    if (this.disposed) return;
    this.loopRange = readLoopRange(new Uint8Array(bytes), path);
    if (Audio.context) this.prepareSound(bytes, Audio.context, path);
    else this.finishLoading();
  }

  protected prepareSound(bytes: ArrayBuffer, context: AudioContext, _path: string): void {
    context.decodeAudioData(bytes).then(
      (decoded) => {
        if (this.disposed) return;
        this.decodedBuffer = decoded;
        this.finishLoading();
      },
      (error) => this.handleFailure(error),
    );
  }

  protected finishLoading(): void {
    this.loaded = true;
    this.startSource();
    this.decode();
  }

  private handleFailure(error: unknown): void {
    this.loaded = true;
    this.error = true;
    this.halt();
    console.error(`[AudioBuffer] sound "${this.filePath}" cannot be played (${error}); it stays silent`);
  }
}
