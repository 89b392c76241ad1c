import type { RectRecord } from "../platform/Rect";
import { drawGlyphs } from "./bitmapFontText";
import { TextAlignment } from "./enumerations";
import type { Font, TextSize } from "./Font";

type Surface = CanvasRenderingContext2D;

const SHADOW_BLUR = 2;
const NO_SIZE: TextSize = { width: 0, height: 0 };

/** Draws a text into `box`. A text wider than the box is squeezed, except in a bitmap font. */
export function drawText(
  surface: Surface,
  font: Font,
  box: RectRecord,
  text: string,
  align: number,
  valign: number,
): void {
  if (font.glyphs) {
    drawGlyphs(surface, font, font.glyphs, box, text, align);
    return;
  }
  const isAtCorner = align === TextAlignment.LEFT && valign === TextAlignment.TOP;
  // Measuring is slow and unnecessary for most texts, which start in the corner of their box.
  const size = isAtCorner && !font.underline && !font.strikeThrough ? NO_SIZE : font.measureText(text);
  const x = alignedStart(box.x, box.width - size.width, align);
  const y = valign === TextAlignment.TOP ? box.y : alignedStart(box.y, box.height - size.height, valign);
  surface.font = font.toString();
  setShadow(surface, font);
  surface.fillStyle = font.color.toString();
  const baseline = y + font.letterAscent;
  if (font.border) drawOutline(surface, font, () => surface.strokeText(text, x, baseline, box.width));
  surface.fillText(text, x, baseline, box.width);
  for (const bar of decorationRects(font, x, y, size)) {
    if (font.border) drawOutline(surface, font, () => surface.strokeRect(...bar));
    surface.fillRect(...bar);
  }
}

/** Returns the position at which an aligned text starts along one axis, rounded down to a whole pixel. */
function alignedStart(start: number, freeLength: number, alignment: number): number {
  if (alignment === TextAlignment.CENTER) return Math.floor(start + freeLength / 2);
  if (alignment === TextAlignment.RIGHT) return Math.floor(start + freeLength);
  return Math.floor(start);
}

/** Sets the text shadow in stored pixels, because a canvas does not scale shadows. */
function setShadow(surface: Surface, font: Font): void {
  if (!font.shadow) return;
  const resolution = surface.getTransform().a;
  surface.shadowColor = font.shadowColor.toString();
  surface.shadowOffsetX = font.shadowOffsetX * resolution;
  surface.shadowOffsetY = font.shadowOffsetY * resolution;
  surface.shadowBlur = SHADOW_BLUR * resolution;
}

function drawOutline(surface: Surface, font: Font, stroke: () => void): void {
  surface.strokeStyle = font.borderColor.toFillStyle();
  surface.lineWidth = font.borderSize;
  surface.lineJoin = surface.lineCap = "round";
  stroke();
}

type Bar = [x: number, y: number, width: number, height: number];

/** Returns the rectangles of underline and strike-through. */
function decorationRects(font: Font, x: number, y: number, size: { width: number; height: number }): Bar[] {
  const thickness = font.size / 10;
  const inset = font.border ? font.borderSize : 0;
  const height = font.border ? thickness : 2;
  const underline = y + size.height - font.descent - (font.border ? 0 : thickness + 1);
  const width = size.width - 2 * inset;
  const result: Bar[] = [];
  if (font.underline) result.push([x + inset, underline, width, height]);
  if (font.strikeThrough) result.push([x + inset, y + size.height / 2, width, height]);
  return result;
}
