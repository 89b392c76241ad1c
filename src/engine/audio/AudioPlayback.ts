import { EventEmitter } from "../platform/EventEmitter";
import { Audio } from "./Audio";
import type { SoundSource } from "./SoundSource";

/**
 * Plays a sound with its own volume. Volume and playback rate are factors, and positions are in seconds. An
 * `AudioBuffer` that is started too early plays as soon as it has loaded.
 */
export abstract class AudioPlayback extends EventEmitter {
  /** Data that callers can attach to the playback. This class does not use it. */
  customData: Record<string, unknown> = {};
  playing = false;

  private source: SoundSource | null = null;
  private gain: GainNode | null = null;
  /** Volume without fades. */
  protected fullVolume = 1;
  private playbackRate_ = 1;
  private loop_ = false;
  /** Position in seconds where the sound starts, or where it was stopped. */
  private position = 0;

  /** Called when the sound has reached its end, but not by `halt`. */
  onEnd?(playback: this): void;

  constructor() {
    super();
    Audio.addSound(this);
  }

  /** Duration in seconds, 0 while it is unknown. */
  abstract get duration(): number;

  /** Creates the source that plays the sound. Returns null until the sound has loaded. */
  protected abstract createSource(context: AudioContext): SoundSource | null;

  get isPlaying(): boolean {
    return this.playing;
  }

  /** Audio context of the game. Null if the device has no audio. */
  get context(): AudioContext | null {
    return Audio.context;
  }

  /** Controls the volume of the sound. Null if the device has no audio. */
  get gainNode(): GainNode | null {
    const { context } = this;
    if (!this.gain && context) {
      this.gain = context.createGain();
      this.updateGain();
    }
    return this.gain;
  }

  /** Current volume. Reading it includes a running fade, setting it does not. */
  get volume(): number {
    return this.fullVolume * this.fadeLevel;
  }

  set volume(volume: number) {
    this.fullVolume = volume;
    this.updateGain();
  }

  get playbackRate(): number {
    return this.playbackRate_;
  }

  set playbackRate(playbackRate: number) {
    this.playbackRate_ = playbackRate;
    if (this.source) this.source.playbackRate = playbackRate;
  }

  get loop(): boolean {
    return this.loop_;
  }

  set loop(loop: boolean) {
    this.loop_ = loop;
    if (this.source) this.source.loop = loop;
  }

  /** Current position in seconds, or the position where a stopped sound would continue. */
  get currentTime(): number {
    return this.source?.currentTime ?? this.position;
  }

  /** Stops immediately and keeps the position. `onEnd` is not called. */
  halt(): void {
    this.playing = false;
    Audio.playbacks.delete(this);
    this.stopSource();
  }

  /** Plays the sound to its end without looping. It can no longer be stopped. */
  protected detachSource(): void {
    this.loop = false;
    Audio.playbacks.delete(this);
    this.source = null;
  }

  /** Stops the sound and keeps its position for `startSource`. */
  protected stopSource(): void {
    this.position = this.currentTime;
    this.source?.stop();
    this.source = null;
  }

  protected startAt(position: number): void {
    this.halt();
    this.playing = true;
    this.position = position;
    Audio.playbacks.add(this);
    this.startSource();
  }

  /** Starts the sound if it should play, has loaded and is not running yet. */
  protected startSource(): void {
    const { context } = this;
    if (!this.playing || this.source || !context) return;
    const source = this.createSource(context);
    if (!source || !this.gainNode) return;
    source.playbackRate = this.playbackRate_;
    source.loop = this.loop_;
    source.onEnded = () => this.finishPlaying();
    this.connect(source.node, this.gainNode, context);
    this.source = source;
    source.start(this.position);
  }

  protected connect(source: AudioNode, gain: AudioNode, context: AudioContext): void {
    source.connect(gain);
    gain.connect(context.destination);
  }

  protected finishPlaying(): void {
    this.halt();
    this.position = 0;
    this.onEnd?.(this);
  }

  /** Factor from 0 to 1 for fades. Multiplies the volume. */
  protected get fadeLevel(): number {
    return 1;
  }

  protected updateGain(): void {
    if (this.gain) this.gain.gain.value = this.volume;
  }
}
