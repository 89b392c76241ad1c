import { ObjectCodec } from "../platform/ObjectCodec";
import type { ObjectCodecContext } from "../platform/ObjectCodecContext";
import { Audio } from "./Audio";
import type { AudioBuffer } from "./AudioBuffer";
import { AudioPlayback } from "./AudioPlayback";
import { type DecodedAudio, DecodedSource } from "./DecodedSource";

const savedFields = [
  "audioBuffer",
  "useAnalyser",
  "voice",
  "loop",
  "holdsMusicBack",
  "ownVolume",
  "volume",
  "playbackRate",
  "customData",
] as const;

/** Unused analysers. Some browsers never free the memory of an analyser, so each one is reused. */
const idleAnalysers: AnalyserNode[] = [];

/** Separate playback of a decoded sound with its own volume, so that a sound can overlap itself. */
export class AudioBufferReference extends AudioPlayback {
  /** Whether the volume setting for voices applies. */
  voice = false;
  /** Volume in percent, before the volume settings are applied. */
  ownVolume = 100;
  /** Whether the music of layer 0 is paused until this sound has ended. */
  holdsMusicBack = false;
  private analyser: AnalyserNode | null = null;
  private levels = new Uint8Array(0);
  /** Decoded sound. It is kept after the scene has released `audioBuffer`, so that the sound can be played again. */
  private sound: DecodedAudio | null = null;

  /** `useAnalyser` is required for `averageVolume`. */
  constructor(
    public audioBuffer: AudioBuffer | null = null,
    public useAnalyser = false,
  ) {
    super();
    this.keepDecodedSound();
  }

  static toDataBundle(reference: AudioBufferReference, context: ObjectCodecContext): Record<string, unknown> {
    const record: Record<string, unknown> = { isPlaying: reference.isPlaying };
    for (const name of savedFields) record[name] = reference[name];
    return ObjectCodec.encodeProperties(record, context);
  }

  static fromDataBundle(bundle: Record<string, unknown>, context: ObjectCodecContext): AudioBufferReference {
    const record = ObjectCodec.decodeProperties(bundle, context);
    const reference = new AudioBufferReference();
    // Earlier builds saved fewer fields, so the missing ones keep their defaults.
    for (const name of savedFields) if (name in record) Object.assign(reference, { [name]: record[name] });
    if (record.isPlaying) reference.audioBuffer?.whenDecoded(() => reference.play());
    return reference;
  }

  override get duration(): number {
    return this.audioBuffer?.duration ?? 0;
  }

  /**
   * Current loudness of the sound from 0 to 255, independent of its volume. It controls lip movement. Undefined without
   * `useAnalyser`.
   */
  get averageVolume(): number | undefined {
    if (!this.useAnalyser) return undefined;
    if (!this.analyser || !this.playing) return 0;
    this.analyser.getByteFrequencyData(this.levels);
    return this.levels.reduce((sum, level) => sum + level, 0) / this.levels.length;
  }

  play(): void {
    this.startAt(0);
  }

  /** Continues from the position where the sound was stopped. */
  resume(): void {
    this.startAt(this.currentTime);
  }

  /** Stops the sound and calls `onEnd`, because other code may be waiting for the end. */
  stop(): void {
    if (!this.playing) return;
    this.halt();
    this.onEnd?.(this);
  }

  /** Lets the sound play to its end without looping. It can no longer be stopped. */
  dispose(): void {
    this.detachSource();
    Audio.removeSound(this);
  }

  /** Starts the sound at a position in seconds. Does nothing if no sound is decoded: the playback would never end. */
  protected override startAt(position: number): void {
    if (this.keepDecodedSound()) super.startAt(position);
  }

  private keepDecodedSound(): DecodedAudio | null {
    this.sound = this.audioBuffer?.decodedBuffer ?? this.sound;
    return this.sound;
  }

  protected override createSource(context: AudioContext): DecodedSource | null {
    return this.sound && new DecodedSource(context, this.sound);
  }

  protected override stopSource(): void {
    super.stopSource();
    if (this.analyser) idleAnalysers.push(this.analyser);
    this.analyser = null;
  }

  protected override connect(source: AudioNode, gain: AudioNode, context: AudioContext): void {
    super.connect(source, gain, context);
    if (!this.useAnalyser) return;
    this.analyser = idleAnalysers.pop() ?? createAnalyser(context);
    if (this.levels.length === 0) this.levels = new Uint8Array(this.analyser.frequencyBinCount);
    source.connect(this.analyser);
  }
}

function createAnalyser(context: AudioContext): AnalyserNode {
  const analyser = context.createAnalyser();
  analyser.smoothingTimeConstant = 0.3;
  analyser.fftSize = 1024;
  return analyser;
}
