import { Audio } from "./Audio";

/** Sound as the platform decodes it. */
export type DecodedAudio = globalThis.AudioBuffer;

/**
 * Plays decoded sound through a volume of its own. Volume and playback rate are factors, positions are seconds.
 * Playing before the sound is decoded starts it as soon as it is.
 */
export abstract class AudioPlayback {
  /** Free for whoever plays it. */
  customData: Record<string, unknown> = {};
  playing = false;

  private source: AudioBufferSourceNode | null = null;
  private gain: GainNode | null = null;
  private volume_ = 1;
  private playbackRate_ = 1;
  private loop_ = false;
  /** Where the sound stood at `startTime`, or where it was stopped. */
  private position = 0;
  private startTime = 0;

  abstract get decodedBuffer(): DecodedAudio | null;

  /** The stretch that repeats, in seconds; null repeats the whole sound. */
  protected get loopRange(): { start: number; end: number } | null {
    return null;
  }

  get isPlaying(): boolean {
    return this.playing;
  }

  get duration(): number {
    return this.decodedBuffer?.duration ?? 0;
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
    this.position = this.currentTime;
    this.startTime = Audio.time;
    this.playbackRate_ = playbackRate;
    if (this.source) this.source.playbackRate.value = playbackRate;
  }

  get loop(): boolean {
    return this.loop_;
  }

  set loop(loop: boolean) {
    this.loop_ = loop;
    if (this.source) this.setupLoop(this.source);
  }

  /** The place in the sound that is heard now, or at which it goes on. */
  get currentTime(): number {
    if (!this.source) return this.position;
    const time = this.position + (Audio.time - this.startTime) * this.playbackRate_;
    const { start, end } = this.loopRange ?? { start: 0, end: this.duration };
    if (!this.loop_ || time < end || end <= start) return Math.min(time, this.duration);
    return start + ((time - start) % (end - start));
  }

  /** Stops at once and keeps the position. Ends nothing: no handler is called. */
  halt(): void {
    this.position = this.currentTime;
    const { source } = this;
    this.source = null;
    this.playing = false;
    Audio.playbacks.delete(this);
    if (!source) return;
    source.onended = null;
    source.stop();
    source.disconnect();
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
    const { decodedBuffer } = this;
    if (!this.playing || this.source || !context || !decodedBuffer) return;
    const source = context.createBufferSource();
    source.buffer = decodedBuffer;
    source.playbackRate.value = this.playbackRate_;
    this.setupLoop(source);
    this.gain ??= context.createGain();
    this.connect(source, this.gain, context);
    this.source = source;
    this.updateGain();
    source.onended = () => this.end();
    this.startTime = Audio.time;
    source.start(0, Math.min(this.position, decodedBuffer.duration));
  }

  protected connect(source: AudioNode, gain: AudioNode, context: AudioContext): void {
    source.connect(gain);
    gain.connect(context.destination);
  }

  /** The sound has come to its end. */
  protected end(): void {
    this.halt();
    this.position = 0;
  }

  /** What the volume is multiplied by while it fades. */
  protected get level(): number {
    return 1;
  }

  protected updateGain(): void {
    if (this.gain) this.gain.gain.value = this.volume_ * this.level;
  }

  private setupLoop(source: AudioBufferSourceNode): void {
    source.loop = this.loop_;
    const range = this.loopRange;
    if (!range) return;
    source.loopStart = range.start;
    source.loopEnd = range.end;
  }
}
