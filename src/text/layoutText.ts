import { Font, type FontRecord, type TextSize } from "../engine/graphics/Font";
import { addTokenAndWrap, breakLine, finishLine, setTokenSize } from "./fillLine";
import { isFormatCode, linkFormat } from "./formatting";
import { RendererTextLine } from "./RendererTextLine";
import { RendererToken } from "./RendererToken";
import { type CreateToken, parseTextCodes, type TextPiece } from "./textCodes";

/** Parts of the text layout that a text renderer implements, so that its subclasses can override them. */
export interface TextRules {
  /** Font at the current position of the text. Text codes change this font. */
  font: Font;
  /** `font` as a record. All tokens up to the next change of format share the record. */
  format: FontRecord | null;
  /** Returns the replacement of a text code. Format codes change `font`. */
  createToken: CreateToken;
  /** Returns the size of a text code, or null if the code shows nothing. */
  measureControlToken(token: RendererToken): TextSize | null;
  /**
   * Adds a text to `line` and returns the line for the next text. `width` and `height` are the current size of `line`.
   */
  executeWordWrap(
    text: string,
    line: RendererTextLine,
    width: number,
    height: number,
    lines: RendererTextLine[],
    wordWrap: boolean,
  ): RendererTextLine;
}

interface TextBox {
  /** In pixels. */
  maxWidth: number;
  wordWrap: boolean;
  /** Width of earlier text on the first line. */
  firstLineWidth: number;
}

/**
 * Splits a text with text codes into at least one line. Each token has the format that the codes before it have set.
 * Afterwards, `rules.font` is the same as before.
 */
export function layoutText(text: string, rules: TextRules, box: TextBox): RendererTextLine[] {
  const { font } = rules;
  const initialFormat = font.toDataBundle();
  const pieces = readPieces(text, rules, initialFormat);
  const lines: RendererTextLine[] = [];
  let line = new RendererTextLine();
  line.startWidth = line.width = box.firstLineWidth;

  const setFormat = (format: FontRecord): void => {
    rules.format = format;
    font.set(format);
  };
  const addCode = (token: RendererToken): void => {
    const size = rules.measureControlToken(token);
    setTokenSize(token, size ?? NO_SIZE, font);
    // Omit format codes: text tokens already have their format.
    if (!isFormatCode(token.code)) line = addTokenAndWrap(line, token, size !== null, lines, box.maxWidth);
  };

  setFormat(initialFormat);
  for (const piece of pieces) {
    if (piece === "\n") {
      line.height ||= font.lineHeight;
      line = breakLine(line, lines);
    } else if (typeof piece === "string") {
      const count = lines.length;
      line = rules.executeWordWrap(piece, line, line.width, line.height, lines, box.wordWrap);
      for (const { content } of [...lines.slice(count), line]) setMissingSizes(content, rules);
    } else if ("code" in piece) {
      // Copy all fields: host pages may add fields to their own text codes.
      addCode(Object.assign(new RendererToken(), piece, { format: rules.format }));
    } else {
      setFormat(piece.format);
    }
  }
  // Keep an empty last line: another text may continue on it.
  lines.push(line);
  for (const full of lines) finishLine(full);
  setFormat(initialFormat);
  return lines;
}

const NO_SIZE: TextSize = { width: 0, height: 0 };

/** Splits a text at its text codes. For each text code that changes `rules.font`, adds a piece with the new format. */
function readPieces(text: string, rules: TextRules, initialFormat: FontRecord): TextPiece[] {
  const { font } = rules;
  let format = initialFormat;
  let formatBeforeLink = initialFormat;
  const makeToken: CreateToken = (code, value) => {
    const token = rules.createToken(code, value);
    // A link with a style has its own format. After the link, the previous format returns.
    if (code === "SLK" && value === "E") {
      font.set(formatBeforeLink);
    } else if (code === "SLK") {
      formatBeforeLink = format;
      font.set(linkFormat(value, format));
    }
    return token;
  };
  return parseTextCodes(text, makeToken, () => {
    if (font.compare(new Font(format))) return null;
    format = font.toDataBundle();
    return { format };
  });
}

/**
 * Measures the last tokens of a line if they have no size yet, since an overridden `executeWordWrap` need not measure
 * them.
 */
function setMissingSizes(content: RendererToken[], { font, format }: TextRules): void {
  for (let index = content.length - 1; index >= 0; index--) {
    const token = content[index]!;
    if (token.code !== null || token.height > 0) return;
    token.format ??= format;
    setTokenSize(token, font.measureTextPlain(String(token.value)), font);
  }
}
