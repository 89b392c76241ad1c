import { describe, expect, it } from "vitest";
import { readLoopRange } from "./loopTags";

const text = (characters: string): number[] => [...characters].map((character) => character.charCodeAt(0));
const little = (value: number): number[] => [
  value & 255,
  (value >> 8) & 255,
  (value >> 16) & 255,
  value >>> 24,
];
const big = (value: number): number[] => little(value).reverse();

/** One page for each list of packets; every packet is shorter than 255 bytes. */
function oggFile(...pages: number[][][]): Uint8Array {
  const bytes = pages.flatMap((packets) => [
    ...text("OggS"),
    ...new Array(22).fill(0),
    packets.length,
    ...packets.map((packet) => packet.length),
    ...packets.flat(),
  ]);
  return new Uint8Array(bytes);
}

const identification = [
  1,
  ...text("vorbis"),
  ...new Array(5).fill(0),
  ...little(100),
  ...new Array(14).fill(0),
];
const comments = (...entries: string[]): number[] => [
  3,
  ...text("vorbis"),
  ...entries.flatMap((entry) => [...little(entry.length), ...text(entry)]),
  ...new Array(12).fill(0),
];

const box = (type: string, ...content: number[][]): number[] => {
  const body = content.flat();
  return [...big(body.length + 8), ...text(type), ...body];
};
const tag = (name: string, value: string): number[] => [
  ...text(name),
  ...box("data", new Array(8).fill(0), text(value), [0]),
];
const movieHeader = box("mvhd", new Array(12).fill(0), big(100), new Array(80).fill(0));
const tags = box("udta", tag("LOOPSTART", " 200x"), tag("LOOPLENGTH", "300"), new Array(12).fill(0));
const mp4File = (...boxes: number[][]): Uint8Array =>
  new Uint8Array([...box("ftyp", text("M4A ")), ...boxes.flat()]);

describe("loop points", () => {
  const both = ["LOOPSTART=200", "LOOPLENGTH=300"];
  it.each([
    [
      "OGG comments",
      "song.OGG",
      oggFile([identification], [comments("ARTIST=x", ...both)]),
      { start: 2, end: 5 },
    ],
    [
      "a loop from the start",
      "song.ogg",
      oggFile([identification, comments("LOOPLENGTH=300")]),
      { start: 0, end: 3 },
    ],
    ["a start without length", "song.ogg", oggFile([identification], [comments("LOOPSTART=200")]), null],
    [
      "comments behind the sound",
      "song.ogg",
      oggFile([identification], [[0, 0, 0]], [comments(...both)]),
      null,
    ],
    ["MP4 tags", "song.m4a", mp4File(box("moov", movieHeader, tags)), { start: 2, end: 5 }],
    ["MP4 tags of a track", "song.mp4", mp4File(box("moov", movieHeader, box("trak", tags))), null],
    ["another format", "song.wav", oggFile([identification], [comments(...both)]), null],
  ])("of %s", (_, path, bytes, expected) => {
    expect(readLoopRange(bytes, path)).toEqual(expected);
  });

  it("are looked for in damaged files without going astray", () => {
    const files = [oggFile([identification], [comments(...both)]), mp4File(box("moov", movieHeader, tags))];
    for (const [index, file] of files.entries()) {
      for (let length = 0; length < file.length; length++) {
        expect(() => readLoopRange(file.slice(0, length), index ? "a.mp4" : "a.ogg")).not.toThrow();
      }
    }
  });
});
