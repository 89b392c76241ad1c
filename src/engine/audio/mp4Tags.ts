import { findLoopTagOffsets, readCharacters, readNullTerminated } from "./binaryText";
import type { LoopTags } from "./loopTags";

const BOX_HEADER = 8;
/** Bytes between the end of a tag's name and its value: the header of the data box. */
const VALUE_OFFSET = 16;

/** Reads the time scale and the free-form tags LOOPSTART and LOOPLENGTH from the movie box of an MP4 file. */
export function readMp4Tags(bytes: Uint8Array): LoopTags {
  const tags = { loopStart: 0, loopLength: 0, sampleRate: 0 };
  if (readCharacters(bytes, 4, 4) !== "ftyp") return tags;
  let position = 0;
  while (position + BOX_HEADER <= bytes.length) {
    const size = readUint32(bytes, position);
    const type = readCharacters(bytes, position + 4, 4);
    if (type === "moov") {
      // Continue with the boxes inside the movie box.
      position += BOX_HEADER;
      continue;
    }
    if (type === "mvhd") tags.sampleRate = readTimeScale(bytes, position);
    if (type === "udta" || type === "meta") readLoopTags(bytes, position, Math.min(size, bytes.length), tags);
    // Size 0 marks the last box of the file, and size 1 a box with a longer size field.
    if (size <= 1) break;
    position += size;
  }
  return tags;
}

/** Returns the time scale in a movie header. Newer headers have longer time fields before the time scale. */
function readTimeScale(bytes: Uint8Array, header: number): number {
  const isNewer = bytes[header + BOX_HEADER] === 1;
  return readUint32(bytes, header + (isNewer ? 28 : 20));
}

function readLoopTags(bytes: Uint8Array, start: number, length: number, tags: LoopTags): void {
  for (const position of findLoopTagOffsets(bytes, start, length)) {
    const name = readNullTerminated(bytes, position);
    if (name !== "LOOPSTART" && name !== "LOOPLENGTH") continue;
    const value = Number.parseInt(readNullTerminated(bytes, position + name.length + VALUE_OFFSET), 10);
    if (Number.isNaN(value)) continue;
    if (name === "LOOPSTART") tags.loopStart = value;
    else tags.loopLength = value;
  }
}

function readUint32(bytes: Uint8Array, offset: number): number {
  return offset + 4 <= bytes.length ? new DataView(bytes.buffer, bytes.byteOffset).getUint32(offset) : 0;
}
