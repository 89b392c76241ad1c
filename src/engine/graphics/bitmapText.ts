import type { RectRecord } from "../platform/Rect";
import { drawGlyphs } from "./bitmapFontText";
import { TextAlignment } from "./enumerations";
import type { Font, TextSize } from "./Font";

type Surface = CanvasRenderingContext2D;

const SHADOW_BLUR = 2;
const NO_SIZE: TextSize = { width: 0, height: 0 };

/** Writes a text into a box, squeezed to its width when it is wider. */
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
  // Most texts begin in the corner of their box: then nobody has to know how long they are.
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

/** Moves a start by none, half or all of the free room, to a whole pixel. */
function alignedStart(start: number, room: number, alignment: number): number {
  if (alignment === TextAlignment.CENTER) return Math.floor(start + room / 2);
  if (alignment === TextAlignment.RIGHT) return Math.floor(start + room);
  return Math.floor(start);
}

/** The canvas counts shadows in stored pixels. */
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

/** Underline and strike-through; outlined ones are as thick as the letters want them. */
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
