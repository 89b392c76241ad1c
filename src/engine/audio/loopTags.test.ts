/*
 * Builds tiny OGG and MP4 files byte by byte and checks the loop range that `readLoopRange` finds
 * in them. Small helpers encode numbers and text, and the packet and box builders nest them into
 * whole files. Both formats use a rate of 100, so expected seconds are the tag values divided by
 * 100.
 */
import { describe, expect, it } from "vitest";
import { readLoopRange } from "./loopTags";

const textBytes = (characters: string): number[] =>
  [...characters].map((character) => character.charCodeAt(0));
const littleEndian = (value: number): number[] => [
  value & 255,
  (value >> 8) & 255,
  (value >> 16) & 255,
  value >>> 24,
];
const bigEndian = (value: number): number[] => littleEndian(value).reverse();

/** Creates a file with one page for each list of packets. Every packet must be shorter than 255 bytes. */
function oggFile(...pages: number[][][]): Uint8Array {
  const bytes = pages.flatMap((packets) => [
    ...textBytes("OggS"),
    ...new Array(22).fill(0),
    packets.length,
    ...packets.map((packet) => packet.length),
    ...packets.flat(),
  ]);
  return new Uint8Array(bytes);
}

/**
 * The rate of 100 starts at byte 12, after the type byte, the six letters and five zero bytes.
 */
const identification = [
  1,
  ...textBytes("vorbis"),
  ...new Array(5).fill(0),
  ...littleEndian(100),
  ...new Array(14).fill(0),
];
const oggComments = (...entries: string[]): number[] => [
  3,
  ...textBytes("vorbis"),
  ...entries.flatMap((entry) => [...littleEndian(entry.length), ...textBytes(entry)]),
  ...new Array(12).fill(0),
];

const mp4Box = (type: string, ...content: number[][]): number[] => {
  // The size counts the 8 header bytes too, because the reader adds it to a box's position to
  // reach the next box.
  const body = content.flat();
  return [...bigEndian(body.length + 8), ...textBytes(type), ...body];
};
/**
 * The box header and eight zero bytes put the value 16 bytes after the name, as `VALUE_OFFSET`
 * expects. The final zero ends the value.
 */
const mp4Tag = (name: string, value: string): number[] => [
  ...textBytes(name),
  ...mp4Box("data", new Array(8).fill(0), textBytes(value), [0]),
];
/**
 * The leading zero byte selects the older layout, whose time scale lies 8 + 12 = 20 bytes into the
 * box.
 */
const movieHeader = mp4Box("mvhd", new Array(12).fill(0), bigEndian(100), new Array(80).fill(0));
/**
 * `parseInt` skips the space and stops at the "x", so " 200x" still counts as 200.
 */
const tags = mp4Box("udta", mp4Tag("LOOPSTART", " 200x"), mp4Tag("LOOPLENGTH", "300"), new Array(12).fill(0));
const mp4File = (...boxes: number[][]): Uint8Array =>
  new Uint8Array([...mp4Box("ftyp", textBytes("M4A ")), ...boxes.flat()]);

describe("loop ranges", () => {
  // Gives start 200 / 100 = 2 and end 2 + 300 / 100 = 5.
  const both = ["LOOPSTART=200", "LOOPLENGTH=300"];
  it.each([
    [
      "OGG comments define a loop",
      "song.OGG",
      oggFile([identification], [oggComments("ARTIST=x", ...both)]),
      { start: 2, end: 5 },
    ],
    [
      "a length without a start defines a loop from the beginning",
      "song.ogg",
      oggFile([identification, oggComments("LOOPLENGTH=300")]),
      { start: 0, end: 3 },
    ],
    [
      "a start without a length defines no loop",
      "song.ogg",
      oggFile([identification], [oggComments("LOOPSTART=200")]),
      null,
    ],
    [
      "OGG comments after the sound are ignored",
      "song.ogg",
      oggFile([identification], [[0, 0, 0]], [oggComments(...both)]),
      null,
    ],
    ["MP4 tags define a loop", "song.m4a", mp4File(mp4Box("moov", movieHeader, tags)), { start: 2, end: 5 }],
    [
      "MP4 tags of a single track are ignored",
      "song.mp4",
      mp4File(mp4Box("moov", movieHeader, mp4Box("trak", tags))),
      null,
    ],
    ["other formats have no loop", "song.wav", oggFile([identification], [oggComments(...both)]), null],
  ])("%s", (_, path, bytes, expected) => {
    expect(readLoopRange(bytes, path)).toEqual(expected);
  });

  it("truncated files cause no error", () => {
    const files = [
      oggFile([identification], [oggComments(...both)]),
      mp4File(mp4Box("moov", movieHeader, tags)),
    ];
    for (const [index, file] of files.entries()) {
      for (let length = 0; length < file.length; length++) {
        // `slice` copies the bytes, so that a read past the cut really leaves the buffer.
        expect(() => readLoopRange(file.slice(0, length), index ? "a.mp4" : "a.ogg")).not.toThrow();
      }
    }
  });
});
