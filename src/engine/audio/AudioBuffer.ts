import { ResourceManager } from "../../services";
import { audioPath } from "../platform/filePaths";
import { readFile } from "../platform/readFile";
import { Audio } from "./Audio";
import { AudioPlayback } from "./AudioPlayback";
import { type DecodedAudio, DecodedSource } from "./DecodedSource";
import { readLoopRange } from "./loopTags";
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
 * Sound file that is loaded and decoded once, and then emits "finishDecode". It can play as music, with fades measured
 * in frames, and provides its sound to any number of `AudioBufferReference`s. A file that cannot be loaded or decoded
 * counts as loaded and stays silent.
 */
export class AudioBuffer extends AudioPlayback {
  loaded = false;
  /** Whether decoding has ended, even with an error. */
  decoded = false;
  error = false;
  errorObject: unknown = null;
  disposed = false;
  /** Whether a fade-out is running. The sound stops at the end of the fade-out. */
  isStopping = false;
  decodedBuffer: DecodedAudio | null = null;
  /** Start of the part that a loop repeats, in seconds. Host pages can change this field and `loopLength`. */
  loopStart = 0;
  /** Duration in seconds of the part that a loop repeats. 0 repeats the whole sound. */
  loopLength = 0;
  private fadeLevel_ = 1;
  private fadeTarget = 1;
  private fadeFrames = 0;
  /** Remaining frames of a limited playback, including its fade-out. 0 for an unlimited one. */
  private playFrames = 0;
  private fadeOutFrames = 0;

  /** Called when the sound is decoded, before "finishDecode" is emitted. */
  onFinishDecode?(buffer: this): void;
  onFadeInEnd?(buffer: this): void;
  /** Called when a fade-out has stopped the sound. */
  onFadeOutEnd?(buffer: this): void;

  /**
   * `filePath` is a resource key: folder and file name without extension. If the file has a variant for `languageCode`,
   * loads that. Ignores the second argument, which the code of some host pages passes.
   */
  constructor(
    public filePath = "",
    _context?: unknown,
    public languageCode: string | null = null,
  ) {
    super();
    if (filePath) this.load();
    else this.loaded = true;
  }

  static toDataBundle(buffer: AudioBuffer): AudioBufferBundle {
    const { filePath, loop, fullVolume: volume, playbackRate, currentTime } = buffer;
    // Save a sound that is fading out as stopped, so that loading the game does not start it again.
    const isPlaying = buffer.isPlaying && !buffer.isStopping;
    return { filePath, loop, volume, playbackRate, currentTime, isPlaying };
  }

  /** Returns the buffer of the sound file that the bundle names, and restores its playback. */
  static fromDataBundle(bundle: AudioBufferBundle): AudioBuffer | null {
    if (!bundle.filePath) return null;
    return ResourceManager.getAudioBuffer(bundle.filePath).resumeFrom(bundle);
  }

  /** Restores the saved settings, and continues the sound if it was playing. */
  resumeFrom({ volume, playbackRate, loop, isPlaying, currentTime }: AudioBufferBundle): this {
    this.volume = volume;
    this.playbackRate = playbackRate;
    this.loop = loop;
    this.play(0, 0, 0, currentTime);
    // Stop the sound again. It was started only to set the position for `resume`.
    if (!isPlaying) this.halt();
    return this;
  }

  override get duration(): number {
    return this.decodedBuffer?.duration ?? 0;
  }

  protected override createSource(context: AudioContext): SoundSource | null {
    return this.decodedBuffer ? new DecodedSource(context, this.decodedBuffer, this) : null;
  }

  /** 0 if the file has failed, so that `volume` is 0 as well. */
  protected override get fadeLevel(): number {
    return this.error ? 0 : this.fadeLevel_;
  }

  /**
   * Plays from a position in seconds. `playFrames` limits the duration, including the fade-out at the end; 0 plays
   * without a limit.
   */
  play(fadeInFrames = 0, playFrames = 0, fadeOutFrames = 0, position = 0): void {
    if (this.error || this.disposed) return;
    this.setFadeLevel(fadeInFrames > 0 ? 0 : 1);
    this.startAt(position);
    this.playFrames = playFrames;
    this.fadeOutFrames = fadeOutFrames;
    this.fadeTo(1, fadeInFrames);
  }

  /** Continues from the position where the sound was stopped. */
  resume(fadeInFrames = 0): void {
    this.play(fadeInFrames, 0, 0, this.currentTime);
  }

  /** Stops the sound after a fade-out. Until then, `isPlaying` stays true. */
  stop(fadeOutFrames = 0): void {
    if (fadeOutFrames > 0 && this.playing) {
      this.isStopping = true;
      this.fadeTo(0, fadeOutFrames);
    } else {
      this.halt();
    }
  }

  /** Fades to a level between 0 and 1, while the sound continues. */
  fadeTo(level: number, frames: number): void {
    this.fadeFrames = Math.ceil(frames);
    if (this.fadeFrames > 0) this.fadeTarget = level;
    else this.setFadeLevel(level);
  }

  /** Advances fades and a limited playback by one frame. */
  update(): void {
    if (this.playFrames > 0 && --this.playFrames <= this.fadeOutFrames) {
      this.stop(this.playFrames);
      this.playFrames = 0;
    }
    if (this.fadeFrames <= 0) return;
    const step = (this.fadeTarget - this.fadeLevel_) / this.fadeFrames--;
    this.setFadeLevel(this.fadeLevel_ + step);
    if (this.fadeFrames > 0) return;
    if (this.isStopping) {
      this.halt();
      this.setFadeLevel(1);
      this.onFadeOutEnd?.(this);
    } else if (step > 0) {
      this.onFadeInEnd?.(this);
    }
  }

  /** Only emits "finishDecode" again, for handlers that were added late. Decoding starts automatically. */
  decode(): void {
    if (!this.loaded || this.error || this.disposed) return;
    this.onFinishDecode?.(this);
    this.emit("finishDecode");
  }

  /** Calls `callback` as soon as the sound is decoded, but never if the file fails. */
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

  /** Releases the sound. A running fade-out is played to its end first. */
  dispose(): void {
    this.disposed = true;
    Audio.removeSound(this);
    if (!this.isStopping) this.halt();
  }

  /** Releases the memory of the sound. It cannot be played again. */
  protected releaseSound(): void {
    this.decodedBuffer = null;
    this.decoded = false;
    this.handlerList = {};
  }

  private setFadeLevel(level: number): void {
    this.fadeLevel_ = level;
    this.updateGain();
  }

  private load(): void {
    const path = audioPath(this.filePath, this.languageCode);
    if (!path) {
      // An empty entry in the resource list silences the sound; no error is logged.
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
    const range = readLoopRange(new Uint8Array(bytes), path);
    if (range) {
      this.loopStart = range.start;
      this.loopLength = range.end - range.start;
    }
    if (Audio.context) this.prepareSound(bytes, Audio.context, path);
    else this.finishLoading();
  }

  /** Decodes the sound. A subclass may stream it instead. */
  protected prepareSound(bytes: ArrayBuffer, context: AudioContext, _path: string): void {
    context.decodeAudioData(bytes).then(
      (decoded) => {
        if (this.disposed) return;
        this.decodedBuffer = decoded;
        this.finishLoading();
      },
      (error) => {
        this.decoded = true;
        this.handleFailure(error);
      },
    );
  }

  protected finishLoading(): void {
    this.loaded = true;
    this.decoded = true;
    this.startSource();
    this.decode();
  }

  private handleFailure(error: unknown): void {
    this.loaded = true;
    this.error = true;
    this.errorObject = error;
    this.halt();
    console.error(`[AudioBuffer] sound "${this.filePath}" cannot be played (${error}); it stays silent`);
  }
}
