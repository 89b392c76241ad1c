import type { Bitmap } from "../engine/graphics/Bitmap";
import { Font, type TextSize } from "../engine/graphics/Font";
import { UIManager } from "../services";

/** A text with its pronunciation in small letters above it, written as "text/reading" or "text/reading/style". */
interface RubyText {
  text: string;
  reading: string;
  font: Font;
}

/**
 * Splits the value of a ruby text code. The pronunciation has the font of the style "rubyText" or, if the third part is
 * "2", "rubyText-2". If the style sets no size, the pronunciation has half the size of the text. If the style sets no
 * colour, the pronunciation copies colour and outline of the text, since dark letters in a dark outline would be
 * illegible.
 */
function parseRuby(value: string | number, font: Font): RubyText {
  const [text = "", reading = "", number] = String(value).split("/");
  const style = UIManager.styles[`rubyText-${number}`] ?? UIManager.styles.rubyText;
  const readingFont = new Font((style?.font ?? font).toDataBundle());
  readingFont.size ||= Math.round(font.size / 2);
  if (!style?.descriptor?.font?.color) {
    const { border, borderColor, borderSize, color } = font;
    readingFont.set({ border, borderColor, borderSize, color });
  }
  return { text, reading, font: readingFont };
}

/** Returns the size of a text with its pronunciation centred above it. */
export function measureRuby(value: string | number, font: Font): TextSize {
  const { text, reading, font: readingFont } = parseRuby(value, font);
  const textSize = font.measureText(text);
  const readingSize = readingFont.measureText(reading);
  return {
    width: Math.max(textSize.width, readingSize.width),
    height: textSize.height + readingSize.height,
  };
}

/** Draws a text with its top edge at `y`, and its pronunciation above. Afterwards, the bitmap's font is `font`. */
export function drawRuby(bitmap: Bitmap, value: string | number, font: Font, x: number, y: number): void {
  const { text, reading, font: readingFont } = parseRuby(value, font);
  const { width } = measureRuby(value, font);
  bitmap.font = readingFont;
  const height = readingFont.lineHeight;
  bitmap.drawText(x, y - height + readingFont.descent, width, height, reading, 1, 0);
  bitmap.font = font;
  bitmap.drawText(x, y, width, font.lineHeight, text, 1, 0);
}
