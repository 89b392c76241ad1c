import type { Bitmap } from "../engine/graphics/Bitmap";
import { Font, type TextSize } from "../engine/graphics/Font";
import { UIManager } from "../services";
import type { RendererToken } from "./RendererToken";

/** A text with its pronunciation in small letters above it, written as "text/reading" or "text/reading/style". */
interface RubyText {
  /** Text without its pronunciation. */
  rb: string;
  /** Pronunciation. */
  rt: string;
  /** Number of the pronunciation's style; 0 for the default style. */
  rtStyleId: number;
  /** Sizes of the text and of the pronunciation, once they are measured. */
  rbSize: TextSize;
  rtSize: TextSize;
}

export function parseRuby(value: string | number): RubyText {
  const [rb = "", rt = "", style] = String(value).split("/");
  const rtStyleId = Number(style) || 0;
  return { rb, rt, rtStyleId, rbSize: { width: 0, height: 0 }, rtSize: { width: 0, height: 0 } };
}

/**
 * Returns the token of a ruby text with its parts. Adds the parts if they are missing, as in saved games of earlier
 * builds.
 */
function asRuby(token: RendererToken): RubyText {
  return "rb" in token ? (token as RendererToken & RubyText) : Object.assign(token, parseRuby(token.value));
}

/**
 * Returns the font of the pronunciation above a text in `font`: that of the style "rubyText" or, if the style number is
 * 2, "rubyText-2". If the style sets no size, the pronunciation has half the size of the text. If the style sets no
 * colour, the pronunciation copies colour and outline of the text, since dark letters in a dark outline would be
 * illegible.
 */
export function rubyFont(token: RendererToken, font: Font): Font {
  const style = UIManager.styles[`rubyText-${asRuby(token).rtStyleId}`] ?? UIManager.styles.rubyText;
  const readingFont = new Font((style?.font ?? font).toDataBundle());
  readingFont.size ||= Math.round(font.size / 2);
  if (!style?.descriptor?.font?.color) {
    const { border, borderColor, borderSize, color } = font;
    readingFont.set({ border, borderColor, borderSize, color });
  }
  return readingFont;
}

/** Returns the size of a text with its pronunciation centred above it. */
export function measureRuby(token: RendererToken, font: Font, readingFont: Font): TextSize {
  const ruby = asRuby(token);
  ruby.rbSize = font.measureText(ruby.rb);
  ruby.rtSize = readingFont.measureText(ruby.rt);
  return {
    width: Math.max(ruby.rbSize.width, ruby.rtSize.width),
    height: ruby.rbSize.height + ruby.rtSize.height,
  };
}

/** Draws a text with its top edge at `y`, and its pronunciation above. Afterwards, the bitmap has its previous font. */
export function drawRuby(
  bitmap: Bitmap,
  token: RendererToken,
  readingFont: Font,
  x: number,
  y: number,
): void {
  const { font } = bitmap;
  const { width } = measureRuby(token, font, readingFont);
  const { rb, rt } = asRuby(token);
  bitmap.font = readingFont;
  const height = readingFont.lineHeight;
  bitmap.drawText(x, y - height + readingFont.descent, width, height, rt, 1, 0);
  bitmap.font = font;
  bitmap.drawText(x, y, width, font.lineHeight, rb, 1, 0);
}
