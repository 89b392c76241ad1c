import { gs } from "../../namespaces";
import { resourceExtensions } from "../platform/filePaths";
import { readText } from "../platform/readFile";
import type { Bitmap } from "./Bitmap";
import { type BmFont, type Glyph, parseBmFont } from "./bmFont";
import type { TextSize } from "./Font";
import type { FontMetrics } from "./fontMeasuring";

const FOLDER = "Graphics/Fonts/";

/** The glyphs of a bitmap font. Every face is read once and shared by all fonts of its name. */
export class BitmapFontFace {
  private static readonly cache: Record<string, BitmapFontFace | undefined> = {};

  error = false;
  pages: Bitmap[] = [];
  private description: BmFont | null = null;

  private constructor(private readonly name: string) {
    const parseAndLoadPages = (text: string): void => {
      this.description = parseBmFont(text);
      this.pages = this.description.pages.map((file) => new gs.Bitmap(FOLDER + file.replace(/\.[^.]*$/, "")));
    };
    readText(`resources/${FOLDER}${name}.fnt`)
      .then(parseAndLoadPages)
      .catch((error) => this.failLoading(error));
  }

  /** The face of that name, which may still be loading; null when the game has no bitmap font of that name. */
  static load(name: string): BitmapFontFace | null {
    if (resourceExtensions()[FOLDER + name] !== ".fnt") return null;
    BitmapFontFace.cache[name] ??= new BitmapFontFace(name);
    return BitmapFontFace.cache[name];
  }

  /** Begins to read all bitmap fonts of the game. */
  static loadAll(): void {
    for (const key of Object.keys(resourceExtensions())) {
      if (key.startsWith(FOLDER)) BitmapFontFace.load(key.slice(FOLDER.length));
    }
  }

  private failLoading(error: Error): void {
    console.error(
      `[Font] bitmap font "${this.name}" cannot be read (${error.message}); another face stands in`,
    );
    this.error = true;
  }

  get loaded(): boolean {
    return this.error || (this.description !== null && this.pages.every((page) => page.loaded));
  }

  get isReady(): boolean {
    return this.loaded && !this.error;
  }

  get size(): number {
    return this.description!.size;
  }

  get metrics(): FontMetrics {
    return { ascent: this.description!.base, height: this.description!.lineHeight };
  }

  glyphOf(character: string): Glyph | undefined {
    return this.description!.glyphs[character.codePointAt(0)!];
  }

  /** How much closer or farther than usual the second character stands. */
  kerningOf(first: string, second: string): number {
    return this.description!.kernings[first.codePointAt(0)!]?.[second.codePointAt(0)!] ?? 0;
  }

  measureChar(character: string): TextSize {
    const glyph = this.glyphOf(character);
    return glyph ? { width: glyph.xadvance, height: this.metrics.height + 1 } : { width: 0, height: 0 };
  }

  /** Characters without a glyph take no room; kerning does not count. */
  measureText(text: string): TextSize {
    const glyphs = [...text]
      .map((character) => this.glyphOf(character))
      .filter((glyph) => glyph !== undefined);
    const width = glyphs.reduce((sum, glyph) => sum + glyph.xadvance - glyph.xoffset, 0);
    return { width, height: glyphs.length > 0 ? this.metrics.height + 1 : 0 };
  }
}
