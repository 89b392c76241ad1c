import { ObjectCodec } from "../platform/ObjectCodec";
import type { ObjectCodecContext } from "../platform/ObjectCodecContext";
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

/** Browsers never give the memory of an analyser back, so it goes from one voice to the next. */
const idleAnalysers: AnalyserNode[] = [];

/** One more playback of a decoded sound, with its own volume, so that a sound can overlap itself. */
export class AudioBufferReference extends AudioPlayback {
  /** Voices follow the volume of voices. */
  voice = false;
  /** Percentage, before the player's settings. */
  ownVolume = 100;
  /** The music of layer 0 goes on when this sound is over. */
  holdsMusicBack = false;
  private analyser: AnalyserNode | null = null;
  private levels = new Uint8Array(0);
  /** It outlives its buffer, which goes with the scene: whoever keeps a playback can play it again. */
  private sound: DecodedAudio | null = null;

  /** With an analyser, `averageVolume` can be read. */
  constructor(
    public audioBuffer: AudioBuffer | null = null,
    public useAnalyser = false,
  ) {
    super();
    this.keepDecodedSound();
  }

  static toDataBundle(reference: AudioBufferReference, context: ObjectCodecContext): Record<string, unknown> {
    const record: Record<string, unknown> = {
      isPlaying: reference.isPlaying,
      currentTime: reference.currentTime,
    };
    for (const name of savedFields) record[name] = reference[name];
    return ObjectCodec.encodeProperties(record, context);
  }

  static fromDataBundle(bundle: Record<string, unknown>, context: ObjectCodecContext): AudioBufferReference {
    const record = ObjectCodec.decodeProperties(bundle, context);
    const reference = new AudioBufferReference();
    // Earlier builds saved fewer of them.
    for (const name of savedFields) if (name in record) Object.assign(reference, { [name]: record[name] });
    const position = record.currentTime as number;
    if (record.isPlaying) reference.audioBuffer?.whenDecoded(() => reference.startAt(position));
    return reference;
  }

  override get duration(): number {
    return this.audioBuffer?.duration ?? 0;
  }

  /** How loud the sound is just now, 0 to 255, whatever its volume; it moves the lips of whoever speaks. */
  get averageVolume(): number {
    if (!this.analyser || !this.playing) return 0;
    this.analyser.getByteFrequencyData(this.levels);
    return this.levels.reduce((sum, level) => sum + level, 0) / this.levels.length;
  }

  play(): void {
    this.startAt(0);
  }

  /** Plays on from where it was stopped. */
  resume(): void {
    this.startAt(this.currentTime);
  }

  /** For whoever waits for its end, this is one too. */
  stop(): void {
    if (!this.playing) return;
    this.halt();
    this.onEnd?.(this);
  }

  dispose(): void {
    this.detachSource();
  }

  /** Without a sound it never counts as playing: nothing would end it. */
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
