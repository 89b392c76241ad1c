import { ResourceManager } from "../../services";
import { AudioBuffer, type AudioBufferBundle } from "./AudioBuffer";
import type { SoundSource } from "./SoundSource";
import { StreamedSource } from "./StreamedSource";

/** Size from which a file is decoded while it plays: about a minute of music, which would need 20 MB decoded. */
const LONG_FILE_BYTES = 1_000_000;

/**
 * Music file. A long file is decoded while it plays, so it starts as soon as it has loaded, and needs little memory.
 * Short files, and files with loop tags, are decoded completely, so that loops have no gap.
 */
export class AudioBufferStream extends AudioBuffer {
  /** Source that plays a long file while decoding it. Null if the file is decoded completely. */
  private stream: StreamedSource | null = null;

  constructor(filePath?: string, languageCode?: string | null) {
    super(filePath, null, languageCode);
  }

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
    if (this.loopLength > 0 || bytes.byteLength < LONG_FILE_BYTES) {
      super.prepareSound(bytes, context, path);
      return;
    }
    const extension = path.slice(path.lastIndexOf(".") + 1);
    const file = new Blob([bytes], { type: `audio/${extension}` });
    this.stream = new StreamedSource(context, file, () => this.decodeWholeFile(file, context, path));
    this.finishLoading();
  }

  /** Decodes the file completely, because the browser refuses to stream it. */
  private async decodeWholeFile(file: Blob, context: AudioContext, path: string): Promise<void> {
    if (!this.stream) return;
    this.stopSource();
    this.stream.dispose();
    this.stream = null;
    super.prepareSound(await file.arrayBuffer(), context, path);
  }
}
