import { clampPlaybackRate } from "../platform/numbers";
import type { SoundSource } from "./SoundSource";

/**
 * Plays a sound file while decoding it. The sound pauses while the audio context is suspended: in the background, and
 * before the player's first tap. Call `start` without waiting for the file to load, because some phones load nothing
 * before playback starts.
 */
export class StreamedSource implements SoundSource {
  readonly node: MediaElementAudioSourceNode;
  onEnded: (() => void) | null = null;
  private readonly element = document.createElement("audio");
  private isPlaying = false;
  private readonly onOutputChange = (): void => this.syncWithOutput();

  /** `onFailure` is called if the browser refuses to play the file. */
  constructor(
    private readonly context: AudioContext,
    file: Blob,
    private readonly onFailure: () => void,
  ) {
    const { element } = this;
    element.preservesPitch = false;
    element.onerror = onFailure;
    element.onended = () => this.onEnded?.();
    // The phone may pause the sound, for instance when headphones are unplugged. The next tap resumes it.
    element.onpause = () => addEventListener("pointerup", this.onOutputChange, { once: true });
    element.src = URL.createObjectURL(file);
    this.node = context.createMediaElementSource(element);
    context.addEventListener("statechange", this.onOutputChange);
  }

  /** Duration in seconds. 0 until it is known, and for files whose end is unknown. */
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
      // `NotAllowedError` means that the phone refuses to start a stream without a tap. Other errors are ignored:
      // stopping a stream early causes them too.
      if (error.name === "NotAllowedError") this.onFailure();
    });
  }
}
