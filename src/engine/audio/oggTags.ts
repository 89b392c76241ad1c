/*
 * Walks an OGG file page by page from offset 0 and gathers loop points and sample rate without
 * decoding sound. `readOggTags` steps through the segments and hands those that carry the Vorbis
 * mark to `readPacketTags`, which fills in one shared `tags` object. Values that are not found
 * stay 0.
 */
import { findLoopTagOffsets, readCharacters, readNullTerminated } from "./binaryText";
import type { LoopTags } from "./loopTags";

const PAGE_HEADER = 27;
const IDENTIFICATION = 1;
const COMMENT = 3;

/**
 * Reads the sample rate and the comments LOOPSTART and LOOPLENGTH from the header pages of an OGG Vorbis file. Only the
 * first 255 bytes of a long comment header are read.
 */
export function readOggTags(bytes: Uint8Array): LoopTags {
  const tags = { loopStart: 0, loopLength: 0, sampleRate: 0 };
  let page = 0;
  while (readCharacters(bytes, page, 4) === "OggS") {
    const segmentCount = bytes[page + PAGE_HEADER - 1] ?? 0;
    const lengths = bytes.subarray(page + PAGE_HEADER, page + PAGE_HEADER + segmentCount);
    // The data follows the length table. With one segment of 30 bytes, the first page's data
    // starts at 28 and the next page at 58.
    let segment = page + PAGE_HEADER + segmentCount;
    let isHeaderPage = false;
    for (const length of lengths) {
      if (readCharacters(bytes, segment + 1, 4) === "vorb") {
        isHeaderPage = true;
        readPacketTags(bytes, segment, length, tags);
      }
      segment += length;
    }
    // The Vorbis headers precede the audio, so the first page without one ends the search.
    if (!isHeaderPage) break;
    page = segment;
  }
  return tags;
}

function readPacketTags(bytes: Uint8Array, start: number, length: number, tags: LoopTags): void {
  if (bytes[start] === IDENTIFICATION && start + 16 <= bytes.length) {
    // The rate follows the packet type (1 byte), "vorbis" (6), the version (4) and the channel
    // count (1).
    tags.sampleRate = new DataView(bytes.buffer, bytes.byteOffset).getUint32(start + 12, true);
  }
  if (bytes[start] !== COMMENT) return;
  for (const position of findLoopTagOffsets(bytes, start, length)) {
    const text = readNullTerminated(bytes, position);
    // A text without this tag keeps the value found earlier.
    tags.loopStart = Number(/LOOPSTART=(\d+)/.exec(text)?.[1] ?? tags.loopStart);
    tags.loopLength = Number(/LOOPLENGTH=(\d+)/.exec(text)?.[1] ?? tags.loopLength);
  }
}
