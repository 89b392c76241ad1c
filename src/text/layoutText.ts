import { Font, type FontRecord, type TextSize } from "../engine/graphics/Font";
import { addTokenAndWrap, breakLine, finishLine, setTokenSize } from "./fillLine";
import { isFormatCode, linkFormat } from "./formatting";
import { RendererTextLine } from "./RendererTextLine";
import { RendererToken } from "./RendererToken";
import { type CreateToken, parseTextCodes, type TextPiece } from "./textCodes";

/** What a text renderer does in its own way while its text is laid out. */
export interface TextRules {
  /** Has the look of the text that comes next. */
  font: Font;
  /** The same as a record, which the tokens of that look share. */
  format: FontRecord | null;
  /** May change the font, for the text behind the code. */
  createToken: CreateToken;
  /** The room that a code takes, if it shows something. */
  measureControlToken(token: RendererToken): TextSize | null;
  /** Puts a text on the line, which is so wide and high already, and gives the line that goes on. */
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
  /** What already stands on the first line. */
  firstLineWidth: number;
}

/**
 * Lays a text with text codes out in lines, at least one. Each token carries the look that the codes before it gave.
 * The font has its first look again afterwards.
 */
export function layoutText(text: string, rules: TextRules, box: TextBox): RendererTextLine[] {
  const { font } = rules;
  const first = font.toDataBundle();
  const pieces = readPieces(text, rules, first);
  const lines: RendererTextLine[] = [];
  let line = new RendererTextLine();
  line.startWidth = line.width = box.firstLineWidth;

  const takeLook = (look: FontRecord): void => {
    rules.format = look;
    font.set(look);
  };
  const addCode = (token: RendererToken): void => {
    const size = rules.measureControlToken(token);
    setTokenSize(token, size ?? NO_SIZE, font);
    // The codes for looks are in the looks of the words.
    if (!isFormatCode(token.code)) line = addTokenAndWrap(line, token, size !== null, lines, box.maxWidth);
  };

  takeLook(first);
  for (const piece of pieces) {
    if (piece === "\n") {
      line.height ||= font.lineHeight;
      line = breakLine(line, lines);
    } else if (typeof piece === "string") {
      const count = lines.length;
      line = rules.executeWordWrap(piece, line, line.width, line.height, lines, box.wordWrap);
      for (const { content } of [...lines.slice(count), line]) setMissingSizes(content, rules);
    } else if ("code" in piece) {
      // With all that a page has noted on its own code.
      addCode(Object.assign(new RendererToken(), piece, { format: rules.format }));
    } else {
      takeLook(piece.format);
    }
  }
  // An empty line at the end is kept: another text may follow on it.
  lines.push(line);
  for (const full of lines) finishLine(full);
  takeLook(first);
  return lines;
}

const NO_SIZE: TextSize = { width: 0, height: 0 };

/** Each code finds the font as those before it have left it. Where one changes it, the new look stands. */
function readPieces(text: string, rules: TextRules, first: FontRecord): TextPiece[] {
  const { font } = rules;
  let look = first;
  let beforeLink = first;
  const makeToken: CreateToken = (code, value) => {
    const token = rules.createToken(code, value);
    // The text of a link has a look of its own; behind it the one before comes back.
    if (code === "SLK" && value === "E") {
      font.set(beforeLink);
    } else if (code === "SLK") {
      beforeLink = look;
      font.set(linkFormat(value, look));
    }
    return token;
  };
  return parseTextCodes(text, makeToken, () => {
    if (font.compare(new Font(look))) return null;
    look = font.toDataBundle();
    return { format: look };
  });
}

/** A renderer that wraps words by rules of its own may leave it to us to measure what it has put on a line. */
function setMissingSizes(content: RendererToken[], { font, format }: TextRules): void {
  for (let index = content.length - 1; index >= 0; index--) {
    const token = content[index]!;
    if (token.code !== null || token.height > 0) return;
    token.format ??= format;
    setTokenSize(token, font.measureTextPlain(String(token.value)), font);
  }
}
