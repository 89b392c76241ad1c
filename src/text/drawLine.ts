import type { Bitmap } from "../engine/graphics/Bitmap";
import type { Font } from "../engine/graphics/Font";
import type { Component_TextRenderer } from "./Component_TextRenderer";
import { copyFormat } from "./formatting";
import type { RendererTextLine } from "./RendererTextLine";

/** Written part of a line: number of complete tokens, and number of characters of the next token. */
export interface WrittenPart {
  tokens: number;
  characters: number;
}

const ENTIRE_LINE: WrittenPart = { tokens: Number.POSITIVE_INFINITY, characters: 0 };

/**
 * Draws a line with its top left corner at `x` and `y` on the bitmap. The renderer processes, measures and draws each
 * text code. Pass true as `formattingOnly` for a message, since its text codes run during the typing.
 */
export function drawLine(
  renderer: Component_TextRenderer,
  bitmap: Bitmap,
  line: RendererTextLine,
  x: number,
  y: number,
  font: Font,
  formattingOnly: boolean,
  written: WrittenPart = ENTIRE_LINE,
): void {
  const bitmapFont = bitmap.font;
  const { currentY, font: layoutFont } = renderer;
  bitmap.font = font;
  renderer.font = font;
  renderer.currentY = y;
  // Token formats lack the shadow offset; it comes from the object's font.
  copyFormat(font, renderer.object.font);
  let left = x;
  line.content.slice(0, written.tokens + 1).forEach((token, index) => {
    const { code, value, format, width } = token;
    if (format) font.set(format);
    const top = y + (line.baseline ?? font.letterAscent) - font.letterAscent;
    renderer.lettersTop = top;
    const text = index < written.tokens ? String(value) : String(value).slice(0, written.characters);
    // Round the width up: `drawText` compresses text that is wider than its rectangle.
    if (code === null && text) bitmap.drawText(left, top, Math.ceil(width) + 1, font.lineHeight, text, 0, 0);
    if (code !== null && index < written.tokens) {
      renderer.processControlToken(token, formattingOnly);
      if (renderer.measureControlToken(token)) renderer.drawControlToken(token, bitmap, left);
    }
    left += width;
  });
  bitmap.font = bitmapFont;
  renderer.font = layoutFont;
  renderer.currentY = currentY;
}
