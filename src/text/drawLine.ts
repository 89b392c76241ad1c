import type { Bitmap } from "../engine/graphics/Bitmap";
import type { Font } from "../engine/graphics/Font";
import type { RendererTextLine } from "./RendererTextLine";
import { drawRuby } from "./rubyText";

/** Draws a line with its top left corner at a place of the bitmap; all its text stands on one baseline. */
export function drawLine(bitmap: Bitmap, line: RendererTextLine, x: number, y: number, font: Font): void {
  const baseline = y + line.height - line.descent;
  const bitmapFont = bitmap.font;
  bitmap.font = font;
  let left = x;
  for (const { code, value, format, width } of line.content) {
    if (format) font.set(format);
    const top = baseline - font.lineHeight + font.descent;
    if (code === "RT") drawRuby(bitmap, value, font, left, top);
    // Rounded up, or the text would be squeezed by a fraction.
    else if (code === null)
      bitmap.drawText(left, top, Math.ceil(width) + 1, font.lineHeight, String(value), 0, 0);
    left += width;
  }
  bitmap.font = bitmapFont;
}
