export interface Glyph {
  /** The cell on its page. */
  x: number;
  y: number;
  width: number;
  height: number;
  /** Where the cell stands, seen from the pen and the top of the line. */
  xoffset: number;
  yoffset: number;
  /** How far the pen moves. */
  xadvance: number;
  page: number;
}

/** What a description in the BMFont text format says. Glyphs and kernings stand under character codes. */
export interface BmFont {
  size: number;
  lineHeight: number;
  /** Distance from the top of a line to its baseline. */
  base: number;
  /** File names of the page pictures, by page number. */
  pages: string[];
  glyphs: Record<number, Glyph | undefined>;
  kernings: Record<number, Record<number, number> | undefined>;
}

/** Reads a description. Keys that nobody needs and lines of unknown kinds are passed over. */
export function parseBmFont(text: string): BmFont {
  const font: BmFont = { size: 0, lineHeight: 0, base: 0, pages: [], glyphs: {}, kernings: {} };
  for (const line of text.split(/\r?\n/)) {
    const fields = readFields(line);
    const number = (key: string): number => Number.parseInt(fields[key] ?? "0", 10) || 0;
    if (line.startsWith("info ")) {
      font.size = number("size");
    } else if (line.startsWith("common ")) {
      font.lineHeight = number("lineHeight");
      font.base = number("base");
    } else if (line.startsWith("page ")) {
      font.pages[number("id")] = fields.file ?? "";
    } else if (line.startsWith("char ")) {
      font.glyphs[number("id")] = readGlyph(number);
    } else if (line.startsWith("kerning ")) {
      font.kernings[number("first")] ??= {};
      font.kernings[number("first")]![number("second")] = number("amount");
    }
  }
  return font;
}

/** The key=value pairs of a line; a value in quotes may hold blanks. */
function readFields(line: string): Record<string, string | undefined> {
  const fields: Record<string, string | undefined> = {};
  for (const [, key = "", quoted, plain] of line.matchAll(/(\w+)=(?:"([^"]*)"|(\S*))/g))
    fields[key] = quoted ?? plain;
  return fields;
}

function readGlyph(number: (key: string) => number): Glyph {
  return {
    x: number("x"),
    y: number("y"),
    width: number("width"),
    height: number("height"),
    xoffset: number("xoffset"),
    yoffset: number("yoffset"),
    xadvance: number("xadvance"),
    page: number("page"),
  };
}
