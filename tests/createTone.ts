/**
 * Builds a playable sine tone in memory, a 44-byte header followed by the samples.
 */
const RATE = 8000;

/** Returns a tone as a WAV file with one channel and 8 bits per sample. */
export function createTone(seconds: number): ArrayBuffer {
  // One sample is one byte, so this counts both: 0.5 seconds give 4000.
  const length = seconds * RATE;
  const view = new DataView(new ArrayBuffer(44 + length));
  const writeText = (offset: number, characters: string): void => {
    [...characters].forEach((character, index) => {
      view.setUint8(offset + index, character.charCodeAt(0));
    });
  };
  writeText(0, "RIFF");
  // The size leaves out the first 8 bytes of the file.
  view.setUint32(4, 36 + length, true);
  writeText(8, "WAVEfmt ");
  view.setUint32(16, 16, true);
  view.setUint16(20, 1, true);
  view.setUint16(22, 1, true);
  view.setUint32(24, RATE, true);
  view.setUint32(28, RATE, true);
  view.setUint16(32, 1, true);
  view.setUint16(34, 8, true);
  writeText(36, "data");
  view.setUint32(40, length, true);
  // Silence is 128, so samples stay between 28 and 228, at about 637 Hz.
  for (let index = 0; index < length; index++) view.setUint8(44 + index, 128 + 100 * Math.sin(index / 2));
  return view.buffer;
}
