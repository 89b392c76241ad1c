import { EventEmitter } from "../platform/EventEmitter";
import { Audio } from "./Audio";
import type { SoundSource } from "./SoundSource";

/**
 * Plays a sound through a volume of its own. Volume and playback rate are factors, positions are seconds. Playing
 * before the sound has loaded starts it as soon as it has.
 */
export abstract class AudioPlayback extends EventEmitter {
  /** Free for whoever plays it. */
  customData: Record<string, unknown> = {};
  playing = false;

  private source: SoundSource | null = null;
  private gain: GainNode | null = null;
  private volume_ = 1;
  private playbackRate_ = 1;
  private loop_ = false;
  /** Where the sound begins, or where it was stopped. */
  private position = 0;

  /** Runs when the sound has come to its end. */
  onEnd?(playback: this): void;

  /** 0 while it is not known. */
  abstract get duration(): number;

  /** Null while there is nothing to hear yet. */
  protected abstract createSource(context: AudioContext): SoundSource | null;

  get isPlaying(): boolean {
    return this.playing;
  }

  get volume(): number {
    return this.volume_;
  }

  set volume(volume: number) {
    this.volume_ = volume;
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

  /** The place in the sound that is heard now, or at which it goes on. */
  get currentTime(): number {
    return this.source?.currentTime ?? this.position;
  }

  /** Stops at once and keeps the position. Ends nothing: no handler is called. */
  halt(): void {
    this.playing = false;
    Audio.playbacks.delete(this);
    this.stopSource();
  }

  /** Lets what is heard ring out, at the end of its round at the latest; nothing pauses or stops it any more. */
  protected detachSource(): void {
    this.loop = false;
    Audio.playbacks.delete(this);
    this.source = null;
  }

  /** Falls silent; `startSource` goes on from here. */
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

  /** Begins to sound if it is to play, can, and does not yet. */
  protected startSource(): void {
    const { context } = Audio;
    if (!this.playing || this.source || !context) return;
    const source = this.createSource(context);
    if (!source) return;
    source.playbackRate = this.playbackRate_;
    source.loop = this.loop_;
    source.onEnded = () => this.finishPlaying();
    this.gain ??= context.createGain();
    this.connect(source.node, this.gain, context);
    this.updateGain();
    this.source = source;
    source.start(this.position);
  }

  protected connect(source: AudioNode, gain: AudioNode, context: AudioContext): void {
    source.connect(gain);
    gain.connect(context.destination);
  }

  /** The sound has come to its end. */
  protected finishPlaying(): void {
    this.halt();
    this.position = 0;
    this.onEnd?.(this);
  }

  /** What the volume is multiplied by while it fades. */
  protected get fadeLevel(): number {
    return 1;
  }

  protected updateGain(): void {
    if (this.gain) this.gain.gain.value = this.volume_ * this.fadeLevel;
  }
}
