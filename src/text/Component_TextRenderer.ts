import { Component } from "../components/Component";
import type { Bitmap } from "../engine/graphics/Bitmap";
import { Font, type FontRecord, type TextSize } from "../engine/graphics/Font";
import type { RectRecord } from "../engine/platform/Rect";
import type { Object_Base } from "../objects/Object_Base";
import type { InterpreterContext } from "../runtime/InterpreterContext";
import { drawLine } from "./drawLine";
import { applyFormatCode } from "./formatting";
import { findIcon } from "./icons";
import { layoutText, type TextRules } from "./layoutText";
import { wrapWords } from "./lineBreaking";
import type { RendererTextLine } from "./RendererTextLine";
import type { RendererToken } from "./RendererToken";
import { drawRuby, measureRuby } from "./rubyText";
import { type CreateToken, createToken } from "./textCodes";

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
  static override objectCodecBlackList = ["font", "fontSize", "format", "lettersTop"];

  lineSpacing = 0;
  /** The margin at both sides of the text. */
  padding = 0;
  /** Where the line that is drawn begins on its bitmap, and how far down its letters. */
  currentX = 0;
  currentY = 0;
  lettersTop = 0;
  /** Whose local variables the text codes show: those of the commands that gave the text. */
  variableContext: InterpreterContext | null = null;
  /** While a text is laid out: the look that its codes have given so far. */
  font: Font = new Font();
  format: FontRecord | null = null;
  /** The size that the text begins with. */
  fontSize = 0;

  // A subclass, or a page, adds codes and rules of its own here.

  /** What stands in the place of a text code. One that gives the text behind it another look changes `font`. */
  createToken(code: string, value: string): ReturnType<CreateToken> {
    applyFormatCode(this.font, code, value, this.fontSize);
    return createToken(code, value, this.variableContext);
  }

  /** The room that a code takes, for what `drawControlToken` draws there; null for a code that shows nothing. */
  measureControlToken({ code, value }: RendererToken): TextSize | null {
    if (code === "A") return findIcon(value);
    return code === "RT" ? measureRuby(value, this.font) : null;
  }

  /** Hears of each code in the text when that is drawn, or when the typing reaches it. */
  processControlToken(_token: RendererToken, _formattingOnly = false): void {}

  /**
   * Draws what a code shows with its left edge at `offset`, in the look of the bitmap's font. It may stand at the top of
   * its line, `currentY`, or as high as the letters around it. An icon of a text that does not move shows its first
   * frame.
   */
  drawControlToken({ code, value }: RendererToken, bitmap: Bitmap, offset: number): void {
    if (code === "RT") drawRuby(bitmap, value, bitmap.font, offset, this.lettersTop);
    const icon = code === "A" ? findIcon(value) : null;
    if (!icon) return;
    const { picture, width, height } = icon;
    bitmap.blt(offset, this.currentY, picture, { x: 0, y: 0, width, height });
  }

  /** Puts a text on the line, which is so wide and high already, and gives the line that goes on; full ones join `lines`. */
  executeWordWrap(
    text: string,
    line: RendererTextLine,
    _width: number,
    _height: number,
    lines: RendererTextLine[],
    wordWrap: boolean,
  ): RendererTextLine {
    return wrapWords(text, line, lines, this, wordWrap ? this.wrapWidth : null);
  }

  private get wrapWidth(): number {
    return this.object.dstRect.width - 2 * this.padding;
  }

  // Measuring

  /** Lays a text out in lines, at least one. `firstLineWidth` is what stands on the first one already. */
  calculateLines(text: string, wordWrap: boolean, firstLineWidth = 0): RendererTextLine[] {
    this.font.set(this.object.font);
    this.fontSize = this.font.size;
    const maxWidth = wordWrap ? this.wrapWidth : Number.POSITIVE_INFINITY;
    return layoutText(text, this, { maxWidth, wordWrap, firstLineWidth });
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
      width: Math.max(-OVERHANG, ...lines.map((line) => line.width)) + OVERHANG,
      height: lines.reduce((height, line) => height + line.height + this.lineSpacing, -this.lineSpacing),
    };
  }

  /** The token with a code at an index, or the last one before it. */
  findToken(
    startIndex: number,
    code: string,
    direction: number,
    tokens: RendererToken[],
  ): RendererToken | null {
    if (direction !== -1) return null;
    return (
      tokens
        .slice(0, startIndex + 1)
        .filter((token) => token.code === code)
        .at(-1) ?? null
    );
  }

  /** All tokens with a code, from one index up to another; without a code the words. */
  findTokensBetween(
    startIndex: number,
    endIndex: number,
    code: string | null,
    tokens: RendererToken[],
  ): RendererToken[] {
    return tokens.slice(startIndex, endIndex).filter((token) => token.code === (code || null));
  }

  // Drawing: the text begins at `left` and `top` of the bitmap, and has room beyond it at the other sides.

  /** Writes a plain text, one line right below the other. */
  drawText(left: number, top: number, right: number, bottom: number, text: string): void {
    const { bitmap, font } = this.object;
    text.split("\n").forEach((line, index) => {
      const y = top + index * font.lineHeight;
      const width = font.measureText(line).width + OVERHANG + right;
      bitmap?.drawText(left, y, width, font.lineHeight + bottom, line, 0, 0);
    });
  }

  /** Returns the lines, so that a saved game can draw the same ones again. */
  drawFormattedText(
    left: number,
    top: number,
    right: number,
    bottom: number,
    text: string,
    wordWrap: boolean,
  ): RendererTextLine[] {
    const lines = this.calculateLines(text, wordWrap);
    this.drawFormattedLines(left, top, right, bottom, lines);
    return lines;
  }

  drawFormattedLines(
    left: number,
    top: number,
    _right: number,
    _bottom: number,
    lines: RendererTextLine[],
    _wordWrap?: boolean,
  ): void {
    const { bitmap } = this.object;
    if (!bitmap) return;
    const font = new Font(this.object.font);
    this.currentX = left;
    this.currentY = top;
    for (const line of lines) {
      for (const token of line.content) if (token.code !== null) this.processControlToken(token);
      drawLine(this, bitmap, line, left, this.currentY, font);
      this.currentY += (line.height || font.lineHeight) + this.lineSpacing;
    }
  }
}
