import { gs } from "../../namespaces";
import { resourceExtensions } from "../platform/filePaths";
import { readText } from "../platform/readFile";
import type { Bitmap } from "./Bitmap";
import { type BmFont, type Glyph, parseBmFont } from "./bmFont";
import type { TextSize } from "./Font";
import type { FontMetrics } from "./fontMeasuring";

const FOLDER = "Graphics/Fonts/";

/**
 * Glyphs of a bitmap font. All `Font` objects with the same font name share one instance, so that the font file is
 * loaded only once.
 */
export class BitmapFontFace {
  private static readonly cache: Record<string, BitmapFontFace | undefined> = {};

  error = false;
  pages: Bitmap[] = [];
  private description: BmFont | null = null;

  private constructor(private readonly name: string) {
    const parseAndLoadPages = (text: string): void => {
      this.description = parseBmFont(text);
      this.pages = this.description.pages.map((file) => {
        const path = FOLDER + file.replace(/\.[^.]*$/, "");
        resourceExtensions()[path] ??= ".png";
        return new gs.Bitmap(path);
      });
    };
    readText(`resources/${FOLDER}${name}.fnt`)
      .then(parseAndLoadPages)
      .catch((error) => this.failLoading(error));
  }

  /** Returns the bitmap font `name`, which may still be loading, or null if the game does not have it. */
  static load(name: string): BitmapFontFace | null {
    if (resourceExtensions()[FOLDER + name] !== ".fnt") return null;
    BitmapFontFace.cache[name] ??= new BitmapFontFace(name);
    return BitmapFontFace.cache[name];
  }

  static loadAll(): void {
    for (const key of Object.keys(resourceExtensions())) {
      if (key.startsWith(FOLDER)) BitmapFontFace.load(key.slice(FOLDER.length));
    }
  }

  private failLoading(error: Error): void {
    console.error(
      `[Font] bitmap font "${this.name}" cannot be read (${error.message}); a fallback font is used`,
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

  /** Returns the extra distance in pixels between two characters. Negative values move them closer. */
  kerningOf(first: string, second: string): number {
    return this.description!.kernings[first.codePointAt(0)!]?.[second.codePointAt(0)!] ?? 0;
  }

  measureChar(character: string): TextSize {
    const glyph = this.glyphOf(character);
    return glyph ? { width: glyph.xadvance, height: this.metrics.height + 1 } : { width: 0, height: 0 };
  }

  /** Returns the size of a text without kerning. Characters without a glyph have no width. */
  measureText(text: string): TextSize {
    const glyphs = [...text]
      .map((character) => this.glyphOf(character))
      .filter((glyph) => glyph !== undefined);
    const width = glyphs.reduce((sum, glyph) => sum + glyph.xadvance - glyph.xoffset, 0);
    return { width, height: glyphs.length > 0 ? this.metrics.height + 1 : 0 };
  }
}
