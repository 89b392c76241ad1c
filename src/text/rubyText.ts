import type { Bitmap } from "../engine/graphics/Bitmap";
import { Font, type TextSize } from "../engine/graphics/Font";
import { UIManager } from "../services";

/** A text with its reading in small letters above it, written as "text/reading" or "text/reading/style". */
interface RubyText {
  text: string;
  reading: string;
  font: Font;
}

/**
 * The reading's font is that of the style "rubyText-n" or "rubyText". Without a size it has half that of the text, and
 * without a colour that of the text, with its outline: dark letters would drown in the dark one of light letters.
 */
function parseRuby(value: string | number, font: Font): RubyText {
  const [text = "", reading = "", number] = String(value).split("/");
  const style = UIManager.styles[`rubyText-${number}`] ?? UIManager.styles.rubyText;
  const look = new Font((style?.font ?? font).toDataBundle());
  look.size ||= Math.round(font.size / 2);
  if (!style?.descriptor?.font?.color) {
    const { border, borderColor, borderSize, color } = font;
    look.set({ border, borderColor, borderSize, color });
  }
  return { text, reading, font: look };
}

/** Both stand centred over each other, so the wider one counts. */
export function measureRuby(value: string | number, font: Font): TextSize {
  const { text, reading, font: readingFont } = parseRuby(value, font);
  const textSize = font.measureText(text);
  const readingSize = readingFont.measureText(reading);
  return {
    width: Math.max(textSize.width, readingSize.width),
    height: textSize.height + readingSize.height,
  };
}

/** Draws the text with its top at `y` and the reading right above it. The bitmap keeps `font`. */
export function drawRuby(bitmap: Bitmap, value: string | number, font: Font, x: number, y: number): void {
  const { text, reading, font: readingFont } = parseRuby(value, font);
  const { width } = measureRuby(value, font);
  bitmap.font = readingFont;
  const height = readingFont.lineHeight;
  bitmap.drawText(x, y - height + readingFont.descent, width, height, reading, 1, 0);
  bitmap.font = font;
  bitmap.drawText(x, y, width, font.lineHeight, text, 1, 0);
}
