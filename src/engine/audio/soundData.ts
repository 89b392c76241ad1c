/*
 * Keeps the bytes of a sound file together with the loop points and sample rate read from them.
 * Each constructor stores the bytes, then copies the result of its format's reader onto the
 * object.
 */
import type { LoopTags } from "./loopTags";
import { readMp4Tags } from "./mp4Tags";
import { readOggTags } from "./oggTags";

/** Bytes of a file. Subclasses add the values that they read from these bytes. */
export class BinaryData {
  constructor(public data: Uint8Array) {}
}

export class OggData extends BinaryData implements LoopTags {
  /**
   * `declare` only informs the type checker, which cannot see that `Object.assign` sets these
   * fields.
   */
  declare loopStart: number;
  declare loopLength: number;
  declare sampleRate: number;

  constructor(bytes: Uint8Array) {
    super(bytes);
    Object.assign(this, readOggTags(bytes));
  }
}

export class Mp4Data extends BinaryData implements LoopTags {
  declare loopStart: number;
  declare loopLength: number;
  declare sampleRate: number;

  constructor(bytes: Uint8Array) {
    super(bytes);
    Object.assign(this, readMp4Tags(bytes));
  }
}
