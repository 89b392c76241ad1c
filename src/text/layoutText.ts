import type { Font } from "../engine/graphics/Font";
import { currentLineBreaking, executeWordWrap } from "./lineBreaking";
import { measureRuns, type Run } from "./measureRuns";
import { RendererTextLine } from "./RendererTextLine";
import { createToken, readTextCodes, type TokenMaker } from "./textCodes";

interface TextBox {
  /** In pixels; lines are wrapped to it. Null keeps every line whole. */
  width: number | null;
  /** What already stands on the first line. */
  firstLineWidth?: number;
}

/** What a text renderer of another author may do in its own way. */
export interface TextRules {
  createToken: TokenMaker;
  /** Cuts a text into words where its lines may break. */
  executeWordWrap(text: string): string[];
}

/**
 * Lays a text with text codes out in lines, at least one. The font is the one that the text starts with; each token
 * carries the look that the codes before it gave.
 */
export function layoutText(
  text: string,
  font: Font,
  { width, firstLineWidth = 0 }: TextBox,
  rules: TextRules = { createToken, executeWordWrap },
): RendererTextLine[] {
  const breaking = width === null ? null : currentLineBreaking();
  const maxWidth = width ?? Number.POSITIVE_INFINITY;
  const filler = new LineFiller(maxWidth, firstLineWidth);
  const pieces = readTextCodes(text, (code, value) => rules.createToken(code, value));
  const cut = (words: string): string[] => (breaking ? rules.executeWordWrap(words) : [words]);
  for (const run of measureRuns(pieces, font, breaking, cut, maxWidth)) filler.add(run);
  return filler.finish();
}

/** Puts runs into lines. A word that does not fit begins the next line; a wider one has a line of its own. */
class LineFiller {
  private lines: RendererTextLine[] = [];
  private line: Run[] = [];
  private width: number;
  /** Where the last word of the line begins; its runs may differ in look. */
  private wordStart = 0;

  constructor(
    private maxWidth: number,
    private firstLineWidth: number,
  ) {
    this.width = firstLineWidth;
  }

  add(run: Run): void {
    if (run.isLineBreak) {
      this.closeLine(this.line.length);
      this.lines.at(-1)!.height ||= run.height;
      return;
    }
    if (run.startsWord) this.wordStart = this.line.length;
    this.line.push(run);
    this.width += run.token.width;
    const followsText = this.wordStart > 0 || (this.lines.length === 0 && this.firstLineWidth > 0);
    if (this.width > this.maxWidth && followsText) this.closeLine(this.wordStart);
  }

  /** An empty line at the end is kept: another text may follow on it. */
  finish(): RendererTextLine[] {
    this.closeLine(this.line.length);
    return this.lines;
  }

  /** Ends the line before a run; the rest begins the next one. */
  private closeLine(end: number): void {
    const startWidth = this.lines.length === 0 ? this.firstLineWidth : 0;
    this.lines.push(createLine(this.line.slice(0, end), startWidth));
    this.line = this.line.slice(end);
    this.width = this.line.reduce((width, { token }) => width + token.width, 0);
    this.wordStart = 0;
  }
}

/** Words of the same look become one token again. */
function createLine(runs: Run[], startWidth: number): RendererTextLine {
  const line = new RendererTextLine();
  line.width = startWidth;
  line.baseline = Math.max(0, ...runs.map(({ height, descent }) => height - descent));
  line.height = line.baseline + Math.max(0, ...runs.map(({ descent }) => descent));
  for (const { token } of runs) {
    line.width += token.width;
    const last = line.content.at(-1);
    if (last?.code === null && token.code === null && last.format === token.format) {
      last.value = `${last.value}${token.value}`;
      last.width += token.width;
    } else {
      line.content.push(token);
    }
  }
  return line;
}
