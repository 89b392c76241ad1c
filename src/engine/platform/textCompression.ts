import { strFromU8, strToU8, unzlibSync, zlibSync } from "fflate";

/** Stands before a packed text; no JSON begins with it. */
const PREFIX = "\u0001packed ";
const BITS_PER_CHARACTER = 15;
/** From here on 2^15 characters follow that are all valid by themselves. */
const FIRST_CHARACTER = 0x3400;

/**
 * Compresses a text into characters that a browser's storage takes, 15 bits in each. Some storages count characters,
 * whatever is in them, others their 16 bits: this fills both.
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

/** The text again; one that was never packed is given back as it is. Throws when the packed text is damaged. */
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
  if (checksum !== adler32(unpacked)) throw new Error("the packed text has changed since it was stored");
  return strFromU8(unpacked);
}

/** Where texts are unpacked. To make room for each anew would take ten times as long as the unpacking. */
let outputBuffer = new Uint8Array(2 ** 16);

function unzip(bytes: Uint8Array): Uint8Array {
  const unpacked = unzlibSync(bytes, { out: outputBuffer });
  if (unpacked.length < outputBuffer.length) return unpacked;
  // There may be more of it.
  outputBuffer = new Uint8Array(outputBuffer.length * 4);
  return unzip(bytes);
}

/** What a packed text ends with, to tell whether it is whole. */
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
