import { ResourceManager } from "../../services";
import { AudioBuffer, type AudioBufferBundle } from "./AudioBuffer";
import type { SoundSource } from "./SoundSource";
import { StreamedSource } from "./StreamedSource";

/** About a minute of music as it is usually packed. Decoded, each minute takes some 20 MB. */
const LONG_FILE_BYTES = 1_000_000;

/**
 * A music file. A long one is decoded only while it plays, so it is ready at once and takes little memory. Short ones,
 * and those that say which stretch repeats, are decoded whole: only then does a loop close without a gap.
 */
export class AudioBufferStream extends AudioBuffer {
  /** What plays a long file. */
  private stream: StreamedSource | null = null;

  static override fromDataBundle(bundle: AudioBufferBundle): AudioBuffer | null {
    return bundle.filePath ? ResourceManager.getAudioStream(bundle.filePath).resumeFrom(bundle) : null;
  }

  override get duration(): number {
    return this.stream?.duration ?? super.duration;
  }

  protected override releaseSound(): void {
    super.releaseSound();
    this.stream?.dispose();
    this.stream = null;
  }

  protected override createSource(context: AudioContext): SoundSource | null {
    return this.stream ?? super.createSource(context);
  }

  protected override prepareSound(bytes: ArrayBuffer, context: AudioContext, path: string): void {
    if (this.loopRange || bytes.byteLength < LONG_FILE_BYTES) {
      super.prepareSound(bytes, context, path);
      return;
    }
    const extension = path.slice(path.lastIndexOf(".") + 1);
    const file = new Blob([bytes], { type: `audio/${extension}` });
    this.stream = new StreamedSource(context, file, () => this.decodeWholeFile(file, context, path));
    this.finishLoading();
  }

  /** Where the platform refuses to stream, the music goes on as decoded sound. */
  private async decodeWholeFile(file: Blob, context: AudioContext, path: string): Promise<void> {
    if (!this.stream) return;
    this.stopSource();
    this.stream.dispose();
    this.stream = null;
    super.prepareSound(await file.arrayBuffer(), context, path);
  }
}
