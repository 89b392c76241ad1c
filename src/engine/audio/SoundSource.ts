/** Plays one sound. Times are positions in seconds. */
export interface SoundSource {
  readonly node: AudioNode;
  readonly currentTime: number;
  /** Factor for speed and pitch; 1 is normal. */
  playbackRate: number;
  loop: boolean;
  /** Called at the end of the sound, but not when it is stopped. */
  onEnded: (() => void) | null;
  start(position: number): void;
  stop(): void;
}
