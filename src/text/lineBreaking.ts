import type { TextSize } from "../engine/graphics/Font";
import { addTokenAndWrap, breakLine, setTokenSize } from "./fillLine";
import type { TextRules } from "./layoutText";
import type { RendererTextLine } from "./RendererTextLine";
import { RendererToken } from "./RendererToken";

/** Rules for where a line can break. */
interface LineBreakRules {
  canBreakBetween(before: string, after: string): boolean;
  /** Whether a word that is wider than the line is split. Otherwise, the word extends past the end of the line. */
  splitsLongWords: boolean;
}

export const withoutBreaks: LineBreakRules = {
  canBreakBetween: () => false,
  splitsLongWords: false,
};

/** Rules for all languages whose `wordWrap` is not "japanese". */
export const spaceBased: LineBreakRules = {
  canBreakBetween: (before) => before === " ",
  splitsLongWords: false,
};

/** Characters that cannot start a line, such as closing brackets, punctuation and small kana. */
const notAtStart = new Set(
  '—…‥〳〴〵。.・、:;, ?!‼⁇⁈⁉‐゠–〜)]｝〕〉》」』】〙〗〟’"｠»ヽヾーァィゥェォッャュョヮヵヶぁぃぅぇぉっゃゅょゎゕゖㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ々〻',
);
/** Characters that cannot end a line: opening brackets and quotation marks. */
const notAtEnd = new Set('([｛〔〈《「『【〘〖〝‘"｟«');
/** Characters that cannot be followed by a line break, so that Latin words, numbers and dashes stay whole. */
const JOINED = /[A-Za-z0-9０-９—…‥〳〴〵]/;

export const japanese: LineBreakRules = {
  canBreakBetween: (before, after) => !notAtStart.has(after) && !notAtEnd.has(before) && !JOINED.test(before),
  splitsLongWords: true,
};

/** Adds a text to `line` and returns the line for the next text. */
export function wrapWords(
  text: string,
  line: RendererTextLine,
  lines: RendererTextLine[],
  { font, format }: TextRules,
  rules: LineBreakRules,
  maxWidth: number,
): RendererTextLine {
  const previous = lastCharacter(line);
  let current = line;
  const add = (word: string, size: TextSize, startsWord: boolean): void => {
    const token = new RendererToken(null, word, format);
    setTokenSize(token, size, font);
    current = addTokenAndWrap(current, token, startsWord, lines, maxWidth);
  };
  for (const [index, word] of splitWords(text, rules).entries()) {
    const size = font.measureTextPlain(word);
    if (rules.splitsLongWords && size.width > maxWidth) {
      if (index > 0 && hasVisibleText(current)) current = breakLine(current, lines);
      for (const character of word) add(character, font.measureTextPlain(character), true);
    } else {
      add(word, size, index > 0 || !previous || rules.canBreakBetween(previous, word.charAt(0)));
    }
  }
  return current;
}

/**
 * Returns the last character of a line, which decides whether a line break is allowed after it. Empty if the line ends
 * with an icon or another visible text code, since a line break is always allowed there.
 */
function lastCharacter({ content }: RendererTextLine): string {
  const last = content.filter(({ code, width }) => code === null || width > 0).at(-1);
  return last?.code === null ? String(last.value).slice(-1) : "";
}

/** Whether a line contains more than spaces and invisible text codes, such as letters or an icon. */
function hasVisibleText({ content, startWidth }: RendererTextLine): boolean {
  const isBlank = ({ code, value, width }: RendererToken) =>
    width === 0 || (code === null && !String(value).trim());
  return startWidth > 0 || !content.every(isBlank);
}

function splitWords(text: string, { canBreakBetween }: LineBreakRules): string[] {
  const words: string[] = [];
  let word = "";
  // Iterate by characters, not by index: an emoji can have two UTF-16 units.
  for (const character of text) {
    if (word && canBreakBetween(word.slice(-1), character)) {
      words.push(word);
      word = "";
    }
    word += character;
  }
  return [...words, word];
}
