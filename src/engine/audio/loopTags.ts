import { Mp4Data, OggData } from "./soundData";

/** What a music file says about the stretch that repeats, in samples. What it does not say is 0. */
export interface LoopTags {
  loopStart: number;
  loopLength: number;
  sampleRate: number;
}

/** The stretch that repeats, in seconds. */
export interface LoopRange {
  start: number;
  end: number;
}

/** The loop points of an OGG or MP4 file, by the ending of its path; null when it has none. */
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
