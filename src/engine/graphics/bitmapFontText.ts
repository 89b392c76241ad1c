/*
 * Draws one line of text glyph by glyph from the page pictures of a bitmap font. A pen position
 * moves along the text, and a glyph is copied straight from its page if the colour is white, or
 * else by way of a tint canvas. That canvas is shared between calls, so its content has to be
 * copied before the next glyph is tinted.
 */
import type { Color } from "../platform/Color";
import type { RectRecord } from "../platform/Rect";
import type { BitmapFontFace } from "./BitmapFontFace";
import type { Glyph } from "./bmFont";
import { TextAlignment } from "./enumerations";
import type { Font } from "./Font";

type Surface = CanvasRenderingContext2D;

/** Draws a text with a bitmap font, vertically centred in `box`. */
export function drawGlyphs(
  surface: Surface,
  font: Font,
  face: BitmapFontFace,
  box: RectRecord,
  text: string,
  align: number,
): void {
  const size = face.measureText(text);
  // Negative if the text is wider than the box. A centred text of 120 pixels in a box of 100 at x
  // = 0 then starts at -10.
  const freeWidth = box.width - size.width;
  const y = box.y + Math.floor((box.height - size.height) / 2);
  let x = box.x;
  if (align === TextAlignment.CENTER) x = Math.floor(x + freeWidth / 2);
  if (align === TextAlignment.RIGHT) x = Math.floor(x + freeWidth);
  surface.globalAlpha = font.color.alpha / 255;
  let previous = "";
  for (const character of text) {
    const glyph = face.glyphOf(character);
    // A character without a glyph takes no space and leaves `previous` as it is, so kerning
    // applies across it.
    if (!glyph) continue;
    if (previous) x += face.kerningOf(previous, character);
    drawGlyph(surface, face, glyph, x + glyph.xoffset, y + glyph.yoffset, font.color);
    x += glyph.xadvance;
    previous = character;
  }
}

function drawGlyph(
  surface: Surface,
  face: BitmapFontFace,
  glyph: Glyph,
  x: number,
  y: number,
  color: Color,
): void {
  const page = face.pages[glyph.page]?.image;
  const { width, height } = glyph;
  if (!page || width === 0 || height === 0) return;
  const isWhite = color.red === 255 && color.green === 255 && color.blue === 255;
  if (isWhite) surface.drawImage(page, glyph.x, glyph.y, width, height, x, y, width, height);
  else surface.drawImage(tintGlyph(page, glyph, color), 0, 0, width, height, x, y, width, height);
}

let tintSurface: Surface | undefined;

/** Returns a canvas with the tinted glyph in its top left corner. The next call overwrites this canvas. */
function tintGlyph(page: CanvasImageSource, { x, y, width, height }: Glyph, color: Color): HTMLCanvasElement {
  tintSurface ??= document.createElement("canvas").getContext("2d")!;
  const { canvas } = tintSurface;
  if (canvas.width < width) canvas.width = width;
  if (canvas.height < height) canvas.height = height;
  // "copy" also clears the canvas around the glyph, and "source-in" then replaces the colour but
  // keeps the glyph's alpha.
  tintSurface.globalCompositeOperation = "copy";
  tintSurface.drawImage(page, x, y, width, height, 0, 0, width, height);
  tintSurface.globalCompositeOperation = "source-in";
  tintSurface.fillStyle = `rgb(${color.red}, ${color.green}, ${color.blue})`;
  tintSurface.fillRect(0, 0, width, height);
  return canvas;
}
