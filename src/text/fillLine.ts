import type { Font, TextSize } from "../engine/graphics/Font";
import { RendererTextLine } from "./RendererTextLine";
import type { RendererToken } from "./RendererToken";

/** Sets the size of a token. A token without a height gets a descent of 0. */
export function setTokenSize(token: RendererToken, { width, height }: TextSize, font: Font): void {
  token.width = width;
  token.height = height;
  token.descent = height > 0 ? font.lineHeight - font.letterAscent : 0;
}

/**
 * Adds a token to `line` and returns the line for the next token. A word that does not fit after earlier text moves to
 * a new line, where it may be wider than `maxWidth`.
 */
export function addTokenAndWrap(
  line: RendererTextLine,
  token: RendererToken,
  startsWord: boolean,
  lines: RendererTextLine[],
  maxWidth: number,
): RendererTextLine {
  if (startsWord) line.wordStart = line.content.length;
  line.content.push(token);
  line.width += token.width;
  line.height = Math.max(line.height, token.height);
  const followsText = line.wordStart > 0 || line.startWidth > 0;
  return line.width > maxWidth && followsText ? breakLine(line, lines, line.wordStart) : line;
}

/** Ends a line before the token at index `end`, and returns a new line that starts with the remaining tokens. */
export function breakLine(
  line: RendererTextLine,
  lines: RendererTextLine[],
  end = line.content.length,
): RendererTextLine {
  const next = new RendererTextLine();
  next.content = line.content.splice(end);
  for (const { width, height } of next.content) {
    next.width += width;
    next.height = Math.max(next.height, height);
  }
  lines.push(line);
  return next;
}

/** Calculates the size and baseline of a line, and merges adjacent words with the same format into one token. */
export function finishLine(line: RendererTextLine): void {
  const { content } = line;
  const sized = content.filter(({ height }) => height > 0);
  line.baseline = Math.max(0, ...sized.map(({ height, descent }) => height - descent));
  line.descent = Math.max(0, ...sized.map(({ descent }) => descent));
  if (sized.length > 0) line.height = line.baseline + line.descent;
  line.width = line.startWidth;
  line.content = [];
  for (const token of content) {
    line.width += token.width;
    const last = line.content.at(-1);
    if (last?.code === null && token.code === null && last.format === token.format) {
      last.value = `${last.value}${token.value}`;
      last.width += token.width;
    } else {
      line.content.push(token);
    }
  }
}
