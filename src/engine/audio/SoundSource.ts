/** Sound on its way to the speakers, from its start until it is stopped or over. Times are seconds of the sound. */
export interface SoundSource {
  readonly node: AudioNode;
  readonly currentTime: number;
  /** 1 is the usual speed; the pitch changes with it. */
  playbackRate: number;
  loop: boolean;
  /** Told at the end of the sound, not when it is stopped. */
  onEnded: (() => void) | null;
  start(position: number): void;
  stop(): void;
}
