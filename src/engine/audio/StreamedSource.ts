import { clampPlaybackRate } from "../platform/numbers";
import type { SoundSource } from "./SoundSource";

/**
 * Plays a file while it is being decoded, any number of times, one at a time. It rests while the output is suspended:
 * in the background, and before the player's first tap. It is ready at once: some phones read nothing before it plays.
 */
export class StreamedSource implements SoundSource {
  readonly node: MediaElementAudioSourceNode;
  onEnded: (() => void) | null = null;
  private readonly element = document.createElement("audio");
  private isPlaying = false;
  private readonly onOutputChange = (): void => this.syncWithOutput();

  /** `onFailure` is called when the platform will not play the file. */
  constructor(
    private readonly context: AudioContext,
    file: Blob,
    private readonly onFailure: () => void,
  ) {
    const { element } = this;
    element.preservesPitch = false;
    element.onerror = onFailure;
    element.onended = () => this.onEnded?.();
    // The phone may pause it by itself, for instance when headphones are pulled out: it plays on with the next tap.
    element.onpause = () => addEventListener("pointerup", this.onOutputChange, { once: true });
    element.src = URL.createObjectURL(file);
    this.node = context.createMediaElementSource(element);
    context.addEventListener("statechange", this.onOutputChange);
  }

  /** 0 until the platform has looked at the file, and for one that does not tell: nobody could wait for its end. */
  get duration(): number {
    const { duration } = this.element;
    return Number.isFinite(duration) ? duration : 0;
  }

  get currentTime(): number {
    return this.element.currentTime;
  }

  get playbackRate(): number {
    return this.element.playbackRate;
  }

  set playbackRate(playbackRate: number) {
    this.element.playbackRate = clampPlaybackRate(playbackRate);
  }

  get loop(): boolean {
    return this.element.loop;
  }

  set loop(loop: boolean) {
    this.element.loop = loop;
  }

  start(position: number): void {
    this.isPlaying = true;
    this.element.currentTime = position;
    this.syncWithOutput();
  }

  stop(): void {
    this.isPlaying = false;
    this.element.pause();
    this.node.disconnect();
  }

  dispose(): void {
    const { element } = this;
    this.stop();
    this.context.removeEventListener("statechange", this.onOutputChange);
    element.onerror = null;
    URL.revokeObjectURL(element.src);
    element.removeAttribute("src");
    element.load();
  }

  private syncWithOutput(): void {
    if (!this.isPlaying) return;
    if (this.context.state !== "running") {
      this.element.pause();
      return;
    }
    this.element.play().catch((error: DOMException) => {
      // Some phones let only a tap start a stream. A stop that comes before the start is no refusal.
      if (error.name === "NotAllowedError") this.onFailure();
    });
  }
}
