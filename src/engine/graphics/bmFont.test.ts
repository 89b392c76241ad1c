/*
 * Checks `parseBmFont` with a small file that has one line of each kind it reads. It covers CRLF
 * line ends, quoted values with spaces, negative numbers, and keys such as `chnl` that stay out of
 * the result.
 */
import { expect, it } from "vitest";
import { parseBmFont } from "./bmFont";

it("a bitmap font file in the BMFont text format is parsed", () => {
  const font = parseBmFont(
    [
      'info face="My Font" size=32 padding=1,2,3,4',
      "common lineHeight=36 base=28 pages=1",
      'page id=0 file="my font_0.png"',
      "char id=65 x=10 y=20 width=8 height=9 xoffset=-1 yoffset=2 xadvance=11 page=0 chnl=15",
      "kerning first=65 second=86 amount=-2",
    ].join("\r\n"),
  );
  expect(font).toEqual({
    size: 32,
    lineHeight: 36,
    base: 28,
    pages: ["my font_0.png"],
    glyphs: { 65: { x: 10, y: 20, width: 8, height: 9, xoffset: -1, yoffset: 2, xadvance: 11, page: 0 } },
    kernings: { 65: { 86: -2 } },
  });
});
