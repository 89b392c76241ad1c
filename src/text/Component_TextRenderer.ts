import { Component } from "../components/Component";
import type { Bitmap } from "../engine/graphics/Bitmap";
import { Font, type TextSize } from "../engine/graphics/Font";
import type { RectRecord } from "../engine/platform/Rect";
import type { Object_Base } from "../objects/Object_Base";
import type { InterpreterContext } from "../runtime/InterpreterContext";
import { drawLine } from "./drawLine";
import { findIcon } from "./icons";
import { layoutText, type TextRules } from "./layoutText";
import { executeWordWrap } from "./lineBreaking";
import type { RendererTextLine } from "./RendererTextLine";
import { createToken, type TokenMaker } from "./textCodes";

/** An object whose text is drawn into a bitmap of its own. */
type TextHost = Object_Base & { font: Font; bitmap?: Bitmap | null; dstRect: RectRecord };

/** Room that lets slanted letters end within their bitmap. */
const OVERHANG = 2;

/**
 * Measures an object's text and draws it into the object's bitmap, plain or with text codes. The object's font stays
 * as it is, whatever the codes do. All sizes are pixels.
 */
export class Component_TextRenderer<Host extends TextHost = TextHost>
  extends Component<Host>
  implements TextRules
{
  lineSpacing = 0;
  /** The margin at both sides of the text. */
  padding = 0;
  /** Whose local variables the text codes show: those of the commands that gave the text. */
  variableContext: InterpreterContext | null = null;

  // A subclass adds codes and rules of its own here.

  /** What stands in the place of a text code. */
  createToken(code: string, value: string): ReturnType<TokenMaker> {
    return createToken(code, value, this.variableContext);
  }

  /** Cuts a text into words where its lines may break. */
  executeWordWrap(text: string): string[] {
    return executeWordWrap(text);
  }

  /** Lays a text out in lines, at least one. `firstLineWidth` is what stands on the first one already. */
  calculateLines(text: string, wordWrap: boolean, firstLineWidth = 0): RendererTextLine[] {
    const { font, dstRect } = this.object;
    const width = wordWrap ? dstRect.width - 2 * this.padding : null;
    return layoutText(text, new Font(font), { width, firstLineWidth }, this);
  }

  /** A plain text; only "\n" begins a new line. */
  measureText(text: string): TextSize {
    const { font } = this.object;
    const lines = text.split("\n");
    return {
      width: Math.max(...lines.map((line) => font.measureText(line).width)),
      height: lines.length * (font.lineHeight + this.lineSpacing) - this.lineSpacing,
    };
  }

  measureFormattedText(text: string, wordWrap: boolean): TextSize {
    return this.measureFormattedLines(this.calculateLines(text, wordWrap));
  }

  measureFormattedLines(lines: RendererTextLine[]): TextSize {
    return {
      width: Math.max(...lines.map((line) => line.width)) + OVERHANG,
      height: lines.reduce((height, line) => height + line.height + this.lineSpacing, -this.lineSpacing),
    };
  }

  /** Writes a plain text with its top left corner at a place of the bitmap, one line right below the other. */
  drawText(left: number, top: number, text: string): void {
    const { bitmap, font } = this.object;
    text.split("\n").forEach((line, index) => {
      const y = top + index * font.lineHeight;
      bitmap?.drawText(left, y, font.measureText(line).width + OVERHANG, font.lineHeight, line, 0, 0);
    });
  }

  /** Returns the lines, so that a saved game can draw the same ones again. */
  drawFormattedText(left: number, top: number, text: string, wordWrap: boolean): RendererTextLine[] {
    const lines = this.calculateLines(text, wordWrap);
    this.drawFormattedLines(left, top, lines);
    return lines;
  }

  drawFormattedLines(left: number, top: number, lines: RendererTextLine[]): void {
    const { bitmap } = this.object;
    if (!bitmap) return;
    const font = new Font(this.object.font);
    let y = top;
    for (const line of lines) {
      drawLine(bitmap, line, left, y, font);
      drawIcons(bitmap, line, left, y);
      y += (line.height || font.lineHeight) + this.lineSpacing;
    }
  }
}

/** Icons of a text that does not move show their first frame. */
function drawIcons(bitmap: Bitmap, line: RendererTextLine, x: number, y: number): void {
  let left = x;
  for (const { code, value, width } of line.content) {
    const icon = code === "A" ? findIcon(value) : null;
    if (icon) bitmap.blt(left, y, icon.picture, { x: 0, y: 0, width: icon.width, height: icon.height });
    left += width;
  }
}
