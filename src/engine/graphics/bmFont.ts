export interface Glyph {
  /** Position of the glyph, in pixels, in the picture file that contains it. */
  x: number;
  y: number;
  width: number;
  height: number;
  /** Offset of the glyph from the pen position and the top of the line. */
  xoffset: number;
  yoffset: number;
  /** Distance by which the pen position moves to the next glyph. */
  xadvance: number;
  page: number;
}

/** Content of a bitmap font file in the BMFont text format. Glyphs and kernings are indexed by character code. */
export interface BmFont {
  size: number;
  lineHeight: number;
  /** Distance from the top of a line to its baseline. */
  base: number;
  /** Names of the picture files that contain the glyphs, by page number. */
  pages: string[];
  glyphs: Record<number, Glyph | undefined>;
  kernings: Record<number, Record<number, number> | undefined>;
}

/** Parses a BMFont text file. Unknown keys and lines are skipped. */
export function parseBmFont(text: string): BmFont {
  const font: BmFont = { size: 0, lineHeight: 0, base: 0, pages: [], glyphs: {}, kernings: {} };
  for (const line of text.split(/\r?\n/)) {
    const fields = readFields(line);
    const readNumber = (key: string): number => Number.parseInt(fields[key] ?? "0", 10) || 0;
    if (line.startsWith("info ")) {
      font.size = readNumber("size");
    } else if (line.startsWith("common ")) {
      font.lineHeight = readNumber("lineHeight");
      font.base = readNumber("base");
    } else if (line.startsWith("page ")) {
      font.pages[readNumber("id")] = fields.file ?? "";
    } else if (line.startsWith("char ")) {
      font.glyphs[readNumber("id")] = readGlyph(readNumber);
    } else if (line.startsWith("kerning ")) {
      font.kernings[readNumber("first")] ??= {};
      font.kernings[readNumber("first")]![readNumber("second")] = readNumber("amount");
    }
  }
  return font;
}

/** Returns the key=value pairs of a line; a quoted value may contain spaces. */
function readFields(line: string): Record<string, string | undefined> {
  const fields: Record<string, string | undefined> = {};
  for (const [, key = "", quoted, plain] of line.matchAll(/(\w+)=(?:"([^"]*)"|(\S*))/g))
    fields[key] = quoted ?? plain;
  return fields;
}

function readGlyph(readNumber: (key: string) => number): Glyph {
  return {
    x: readNumber("x"),
    y: readNumber("y"),
    width: readNumber("width"),
    height: readNumber("height"),
    xoffset: readNumber("xoffset"),
    yoffset: readNumber("yoffset"),
    xadvance: readNumber("xadvance"),
    page: readNumber("page"),
  };
}
