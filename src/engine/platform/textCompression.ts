import { strFromU8, strToU8, unzlibSync, zlibSync } from "fflate";

/** Prefix of a compressed text. No JSON text begins with it. */
const PREFIX = "\u0001packed ";
const BITS_PER_CHARACTER = 15;
/** First of 2^15 consecutive characters that are all valid on their own, unlike surrogates. */
const FIRST_CHARACTER = 0x3400;

/**
 * Compresses a text into valid characters of 15 bits each, for the browser's storage. Some browsers limit the number of
 * characters, others the number of bytes: this format is small in both.
 */
export function compressText(text: string): string {
  const bytes = zlibSync(strToU8(text));
  const characters = new Uint16Array(Math.ceil((bytes.length * 8) / BITS_PER_CHARACTER));
  let count = 0;
  let buffer = 0;
  let buffered = 0;
  for (const byte of bytes) {
    buffer = (buffer << 8) | byte;
    buffered += 8;
    if (buffered < BITS_PER_CHARACTER) continue;
    buffered -= BITS_PER_CHARACTER;
    characters[count++] = FIRST_CHARACTER + ((buffer >> buffered) & 0x7fff);
    buffer &= (1 << buffered) - 1;
  }
  if (buffered > 0) characters[count++] = FIRST_CHARACTER + (buffer << (BITS_PER_CHARACTER - buffered));
  return `${PREFIX}${bytes.length} ${decodeCharacters(characters)}`;
}

/** Returns the original text. Text without the prefix is unchanged. Throws if compressed text is damaged. */
export function decompressText(text: string): string {
  if (!text.startsWith(PREFIX)) return text;
  const start = text.indexOf(" ", PREFIX.length);
  const bytes = new Uint8Array(Number(text.slice(PREFIX.length, start)));
  let count = 0;
  let buffer = 0;
  let buffered = 0;
  for (let index = start + 1; index < text.length; index++) {
    buffer = (buffer << BITS_PER_CHARACTER) | (text.charCodeAt(index) - FIRST_CHARACTER);
    buffered += BITS_PER_CHARACTER;
    while (buffered >= 8 && count < bytes.length) {
      buffered -= 8;
      bytes[count++] = (buffer >> buffered) & 0xff;
    }
    buffer &= (1 << buffered) - 1;
  }
  const unpacked = unzip(bytes);
  const checksum = new DataView(bytes.buffer).getUint32(bytes.length - 4);
  if (checksum !== adler32(unpacked)) throw new Error("the compressed text is damaged");
  return strFromU8(unpacked);
}

/** Buffer that is reused for every text, because decompressing into a new buffer takes longer. */
let outputBuffer = new Uint8Array(2 ** 16);

function unzip(bytes: Uint8Array): Uint8Array {
  const unpacked = unzlibSync(bytes, { out: outputBuffer });
  if (unpacked.length < outputBuffer.length) return unpacked;
  // A full buffer means that the text may be incomplete.
  outputBuffer = new Uint8Array(outputBuffer.length * 4);
  return unzip(bytes);
}

/** Computes the checksum that zlib data ends with. */
function adler32(bytes: Uint8Array): number {
  const modulus = 65521;
  let sum = 1;
  let sumOfSums = 0;
  for (const byte of bytes) {
    sum = (sum + byte) % modulus;
    sumOfSums = (sumOfSums + sum) % modulus;
  }
  return sumOfSums * 0x10000 + sum;
}

function decodeCharacters(characters: Uint16Array): string {
  let text = "";
  for (let start = 0; start < characters.length; start += 8192) {
    text += String.fromCharCode(...characters.subarray(start, start + 8192));
  }
  return text;
}
