import type { LoopRange } from "./loopTags";
import type { SoundSource } from "./SoundSource";

/** Sound as the browser's audio decoder returns it. */
export type DecodedAudio = globalThis.AudioBuffer;

/**
 * Plays decoded sound once. A loop repeats the part that `loopPoints` describes without a gap, or the whole sound if
 * `loopLength` is 0. Changes of `loopPoints` apply when `loop` is set.
 */
export class DecodedSource implements SoundSource {
  readonly node: AudioBufferSourceNode;
  onEnded: (() => void) | null = null;
  /** Position in the sound at `startTime`, in seconds. */
  private position = 0;
  private startTime = 0;
  /** Part of the sound that the loop repeats, from the last time that `loop` was set. */
  private range: LoopRange;

  constructor(
    private readonly context: AudioContext,
    private readonly sound: DecodedAudio,
    private readonly loopPoints = { loopStart: 0, loopLength: 0 },
  ) {
    this.node = context.createBufferSource();
    this.node.buffer = sound;
    this.node.onended = () => this.onEnded?.();
    this.range = { start: 0, end: sound.duration };
  }

  get currentTime(): number {
    const { context, node, sound } = this;
    const time = this.position + (context.currentTime - this.startTime) * node.playbackRate.value;
    const { start, end } = this.range;
    if (!node.loop || time < end || end <= start) return Math.min(time, sound.duration);
    return start + ((time - start) % (end - start));
  }

  get playbackRate(): number {
    return this.node.playbackRate.value;
  }

  set playbackRate(playbackRate: number) {
    this.rebasePosition();
    this.node.playbackRate.value = playbackRate;
  }

  get loop(): boolean {
    return this.node.loop;
  }

  set loop(loop: boolean) {
    this.rebasePosition();
    const { loopStart, loopLength } = this.loopPoints;
    if (loopLength > 0) {
      this.range = { start: loopStart, end: loopStart + loopLength };
      this.node.loopStart = this.range.start;
      this.node.loopEnd = this.range.end;
    }
    this.node.loop = loop;
  }

  /**
   * Stores the current position. Must run before the rate or the loop changes, because `currentTime` depends on both.
   */
  private rebasePosition(): void {
    this.position = this.currentTime;
    this.startTime = this.context.currentTime;
  }

  start(position: number): void {
    this.position = Math.min(position, this.sound.duration);
    this.startTime = this.context.currentTime;
    this.node.start(0, this.position);
  }

  stop(): void {
    this.node.onended = null;
    this.node.stop();
    this.node.disconnect();
  }
}
