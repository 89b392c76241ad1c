import { readFileSync } from "node:fs";
import opentype, { type Font, type Glyph } from "opentype.js";
import { round } from "./curves";

/** Fonts that painters can use. */
export type Face = "title" | "text" | "textMedium" | "textBold" | "choice";

const faceFiles: Record<Face, string> = {
  title: "alegreya/files/alegreya-latin-700-normal",
  text: "rubik/files/rubik-latin-400-normal",
  textMedium: "rubik/files/rubik-latin-500-normal",
  textBold: "rubik/files/rubik-latin-600-normal",
  choice: "tinos/files/tinos-latin-400-italic",
};

export interface LetteringOptions {
  readonly face?: Face;
  /** Point of the text that is at `x`: 0 is its start, 0.5 its centre, 1 its end. */
  readonly anchor?: number;
  /** Extra space between letters, in pixels. */
  readonly spacing?: number;
}

const loadedFaces = new Map<Face, Font>();

function loadFont(name: Face): Font {
  let face = loadedFaces.get(name);
  if (!face) {
    const file = readFileSync(`node_modules/@fontsource/${faceFiles[name]}.woff`);
    face = opentype.parse(
      file.buffer.slice(file.byteOffset, file.byteOffset + file.byteLength) as ArrayBuffer,
    );
    loadedFaces.set(name, face);
  }
  return face;
}

// Place each letter separately, because the font library fails on some ligatures and writes tiny numbers as "NaN".
function placeLetters(text: string, size: number, { face = "text", spacing = 0 }: LetteringOptions) {
  const font = loadFont(face);
  const scale = size / font.unitsPerEm;
  const letters: { glyph: Glyph; x: number }[] = [];
  let x = 0;
  for (const character of text) {
    const glyph = font.charToGlyph(character);
    const previous = letters.at(-1)?.glyph;
    if (previous) x += (font.getKerningValue(previous, glyph) || 0) * scale;
    letters.push({ glyph, x });
    x += glyph.advanceWidth * scale + spacing;
  }
  return { letters, width: x - spacing };
}

export const hasLetter = (letter: string, face: Face): boolean => loadFont(face).hasChar(letter);

/** Width in pixels of a line of text. */
export function textWidth(text: string, size: number, options: LetteringOptions = {}): number {
  return placeLetters(text, size, options).width;
}

/** Returns a line of text as SVG path data, which looks the same on every machine. `y` is the baseline. */
export function textPath(
  text: string,
  x: number,
  y: number,
  size: number,
  options: LetteringOptions = {},
): string {
  const { letters, width } = placeLetters(text, size, options);
  const start = x - width * (options.anchor ?? 0);
  return letters
    .flatMap(({ glyph, x: offset }) => glyph.getPath(start + offset, y, size).commands)
    .map(({ type, x1, y1, x2, y2, x: endX, y: endY }) => {
      const numbers = [x1, y1, x2, y2, endX, endY].filter((value) => value !== undefined);
      return type + numbers.map(round).join(" ");
    })
    .join("");
}

/** Draws a line of text. `y` is the baseline. */
export function text(
  words: string,
  x: number,
  y: number,
  size: number,
  colour: string,
  options?: LetteringOptions,
): string {
  return `<path d="${textPath(words, x, y, size, options)}" fill="${colour}"/>`;
}
