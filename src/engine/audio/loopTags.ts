import { Mp4Data, OggData } from "./soundData";

/** Loop tags of a music file, in samples. A missing value is 0. */
export interface LoopTags {
  loopStart: number;
  loopLength: number;
  sampleRate: number;
}

/** Part of a sound that a loop repeats, in seconds. */
export interface LoopRange {
  start: number;
  end: number;
}

/** Returns the loop range of an OGG or MP4 file, or null if it has none. The extension of `path` selects the format. */
export function readLoopRange(bytes: Uint8Array, path: string): LoopRange | null {
  const tags = readTags(bytes, path.toLowerCase());
  if (!tags || tags.loopLength <= 0 || tags.sampleRate <= 0) return null;
  const start = tags.loopStart / tags.sampleRate;
  return { start, end: start + tags.loopLength / tags.sampleRate };
}

function readTags(bytes: Uint8Array, path: string): LoopTags | null {
  if (path.endsWith(".ogg")) return new OggData(bytes);
  return path.endsWith(".m4a") || path.endsWith(".mp4") ? new Mp4Data(bytes) : null;
}
