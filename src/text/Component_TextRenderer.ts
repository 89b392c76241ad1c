import { Component } from "../components/Component";
import type { Bitmap } from "../engine/graphics/Bitmap";
import { Font, type FontRecord, type TextSize } from "../engine/graphics/Font";
import type { RectRecord } from "../engine/platform/Rect";
import type { Object_Base } from "../objects/Object_Base";
import type { InterpreterContext } from "../runtime/InterpreterContext";
import { LanguageManager } from "../services";
import { drawLine } from "./drawLine";
import { applyFormatCode } from "./formatting";
import { findIcon } from "./icons";
import { layoutText, type TextRules } from "./layoutText";
import { japanese, spaceBased, withoutBreaks, wrapWords } from "./lineBreaking";
import type { RendererTextLine } from "./RendererTextLine";
import type { RendererToken } from "./RendererToken";
import { drawRuby, measureRuby, rubyFont } from "./rubyText";
import { type CreateToken, createToken } from "./textCodes";
import { variableRules } from "./variableCodes";

type TextHost = Object_Base & { font: Font; bitmap?: Bitmap | null; dstRect: RectRecord };

/** Arguments of a word-wrap rule, which are those of `executeWordWrap` without the last one. */
type WordWrapArguments = [
  text: string,
  line: RendererTextLine,
  width: number,
  height: number,
  lines: RendererTextLine[],
];

/** Extra pixels at the right edge, so that slanted letters are not cut off. */
const OVERHANG = 2;

/**
 * Measures an object's text and draws it into the object's bitmap, plain or with text codes. The codes do not change
 * the object's own font. All sizes are in pixels.
 */
export class Component_TextRenderer<Host extends TextHost = TextHost>
  extends Component<Host>
  implements TextRules
{
  static override objectCodecBlackList = ["font", "fontSize", "format", "lettersTop"];

  lineSpacing = 0;
  /** Margin at the left and at the right of the text. */
  padding = 0;
  /** Position of the current line on the bitmap. */
  currentX = 0;
  currentY = 0;
  /** Top edge of the letters at the current position, on the bitmap. A taller icon starts above this edge. */
  lettersTop = 0;
  /** Context of the local variables that the text codes show. */
  variableContext: InterpreterContext | null = null;
  /** Font at the current position while a text is laid out or drawn. Text codes change this font. */
  font: Font = new Font();
  format: FontRecord | null = null;
  /** Font size at the start of the text, which the text code {SZ:0} restores. */
  fontSize = 0;

  // Subclasses and host pages override the methods from here to `wordWrapNone` to add text codes or to change line
  // breaks.

  /** Returns the text or token that replaces a text code. Format codes change `font` for the text after them. */
  createToken(code: string, value: string): ReturnType<CreateToken> {
    applyFormatCode(this.font, code, value, this.fontSize);
    return createToken(code, value, this.variableContext, this);
  }

  /**
   * Returns the domain of the variable that a text code shows, or 0 for the first domain, and the variable's number,
   * starting at 1. `type` is "number", "string", "boolean" or "list".
   */
  parseVariableIdentifier(identifier: string, type: string, scope: number): [string | 0, number] {
    return variableRules.parseVariableIdentifier(identifier, type, scope, this.variableContext);
  }

  /** Returns the list element that a text code shows. `values` is the value of the code, split at its commas. */
  createListToken(list: unknown[], values: string[]): string {
    return variableRules.createListToken(list, values, this.variableContext);
  }

  /** Returns the size of the icon or ruby text that a text code shows; null if it shows nothing. */
  measureControlToken(token: RendererToken): TextSize | null {
    if (token.code === "A") return findIcon(token.value);
    return token.code === "RT" ? measureRuby(token, this.font, this.getRubyTextFont(token)) : null;
  }

  /** Returns the font of the small letters above a ruby text. */
  getRubyTextFont(token: RendererToken): Font {
    return rubyFont(token, this.font);
  }

  /**
   * Called for the token of a text code before the token is drawn, and in a message also when the typing reaches it.
   * While a message is drawn, `formattingOnly` is true, and text codes such as sounds must do nothing.
   */
  processControlToken(_token: RendererToken, _formattingOnly = false): void {}

  /**
   * Draws the icon or ruby text of a text code with its left edge at `offset`. Icons are drawn at the top of the line
   * and show only the first cell of their animation; ruby text is aligned with the letters around it.
   */
  drawControlToken(token: RendererToken, bitmap: Bitmap, offset: number): void {
    if (token.code === "RT") drawRuby(bitmap, token, this.getRubyTextFont(token), offset, this.lettersTop);
    const icon = token.code === "A" ? findIcon(token.value) : null;
    if (!icon) return;
    const { picture, width, height } = icon;
    bitmap.blt(offset, this.currentY, picture, { x: 0, y: 0, width, height });
  }

  /** Adds a text to `line` and returns the line for the next text. Full lines are added to `lines`. */
  executeWordWrap(
    text: string,
    line: RendererTextLine,
    width: number,
    height: number,
    lines: RendererTextLine[],
    wordWrap: boolean,
  ): RendererTextLine {
    const isJapanese = LanguageManager.language?.wordWrap === "japanese";
    const rule = isJapanese ? "wordWrapJapanese" : "wordWrapSpaceBased";
    return this[wordWrap ? rule : "wordWrapNone"](text, line, width, height, lines);
  }

  wordWrapJapanese(...[text, line, , , lines]: WordWrapArguments): RendererTextLine {
    return wrapWords(text, line, lines, this, japanese, this.wrapWidth);
  }

  wordWrapSpaceBased(...[text, line, , , lines]: WordWrapArguments): RendererTextLine {
    return wrapWords(text, line, lines, this, spaceBased, this.wrapWidth);
  }

  wordWrapNone(...[text, line, , , lines]: WordWrapArguments): RendererTextLine {
    return wrapWords(text, line, lines, this, withoutBreaks, Number.POSITIVE_INFINITY);
  }

  private get wrapWidth(): number {
    return this.object.dstRect.width - 2 * this.padding;
  }

  /** Splits a text into at least one line. `firstLineWidth` is the width of earlier text on the first line. */
  calculateLines(text: string, wordWrap: boolean, firstLineWidth = 0): RendererTextLine[] {
    this.font.set(this.object.font);
    this.fontSize = this.font.size;
    const maxWidth = wordWrap ? this.wrapWidth : Number.POSITIVE_INFINITY;
    return layoutText(text, this, { maxWidth, wordWrap, firstLineWidth });
  }

  /** Measures a plain text. Only "\n" begins a new line. */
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

  /** Returns the last token with `code` up to `startIndex`. Only searches backwards: `direction` must be -1. */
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

  /** Returns the tokens with `code` between two indices. Without a code, returns the tokens of plain text. */
  findTokensBetween(
    startIndex: number,
    endIndex: number,
    code: string | null,
    tokens: RendererToken[],
  ): RendererToken[] {
    return tokens.slice(startIndex, endIndex).filter((token) => token.code === (code || null));
  }

  // Parameters of the drawing methods: `left` and `top` are the text's position on the bitmap. Only `drawText` uses the
  // padding `right` and `bottom`.

  /** Draws a plain text without spacing between its lines. */
  drawText(left: number, top: number, right: number, bottom: number, text: string): void {
    const { bitmap, font } = this.object;
    text.split("\n").forEach((line, index) => {
      const y = top + index * font.lineHeight;
      const width = font.measureText(line).width + OVERHANG + right;
      bitmap?.drawText(left, y, width, font.lineHeight + bottom, line, 0, 0);
    });
  }

  /** Draws a text with text codes, and returns its lines. */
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
      drawLine(this, bitmap, line, left, this.currentY, font, false);
      this.currentY += (line.height || font.lineHeight) + this.lineSpacing;
    }
  }
}
