/** Returns `count` bytes as characters, or fewer at the end of the data. */
export function readCharacters(bytes: Uint8Array, offset: number, count: number): string {
  return String.fromCharCode(...bytes.subarray(offset, offset + count));
}

/** Returns the characters up to the next zero byte, at most 255. */
export function readNullTerminated(bytes: Uint8Array, offset: number): string {
  return readCharacters(bytes, offset, 255).replace(/\0.*/s, "");
}

/**
 * Returns the offsets at which the text "LOOP" begins, within `length` bytes from `start`. Skips the last 10 bytes,
 * which are too short for a loop tag.
 */
export function* findLoopTagOffsets(bytes: Uint8Array, start: number, length: number): Generator<number> {
  for (let position = start; position < start + length - 10; position++) {
    if (readCharacters(bytes, position, 4) === "LOOP") yield position;
  }
}
