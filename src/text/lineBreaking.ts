import type { TextSize } from "../engine/graphics/Font";
import { LanguageManager } from "../services";
import { addTokenAndWrap, setTokenSize } from "./fillLine";
import type { TextRules } from "./layoutText";
import type { RendererTextLine } from "./RendererTextLine";
import { RendererToken } from "./RendererToken";

/** Says between which neighbouring characters a line may break. */
interface LineBreakRules {
  canBreakBetween(before: string, after: string): boolean;
  /** Whether a word that is wider than the line is cut, instead of running past it. */
  splitsLongWords: boolean;
}

/** After blanks only. */
const spaceBased: LineBreakRules = {
  canBreakBetween: (before) => before === " ",
  splitsLongWords: false,
};

/** Never at the start of a line: closing marks, punctuation, prolonged sounds and small kana. */
const notAtStart = new Set(
  '—…‥〳〴〵。.・、:;, ?!‼⁇⁈⁉‐゠–〜)]｝〕〉》」』】〙〗〟’"｠»ヽヾーァィゥェォッャュョヮヵヶぁぃぅぇぉっゃゅょゎゕゖㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ々〻',
);
/** Never at the end of a line: opening marks. */
const notAtEnd = new Set('([｛〔〈《「『【〘〖〝‘"｟«');
/** Latin words, numbers and dashes stay whole. */
const JOINED = /[A-Za-z0-9０-９—…‥〳〴〵]/;

const japanese: LineBreakRules = {
  canBreakBetween: (before, after) => !notAtStart.has(after) && !notAtEnd.has(before) && !JOINED.test(before),
  splitsLongWords: true,
};

/**
 * Puts a text on a line, cut wherever a line may break in the current language, and gives the line that goes on. What
 * does not fit goes on new lines; without a width all of it stays on this one.
 */
export function wrapWords(
  text: string,
  line: RendererTextLine,
  lines: RendererTextLine[],
  { font, format }: TextRules,
  maxWidth: number | null,
): RendererTextLine {
  const rule = LanguageManager.language?.wordWrap === "japanese" ? japanese : spaceBased;
  const room = maxWidth ?? Number.POSITIVE_INFINITY;
  const last = lastCharacter(line);
  let current = line;
  const add = (word: string, size: TextSize, startsWord: boolean): void => {
    const token = new RendererToken(null, word, format);
    setTokenSize(token, size, font);
    current = addTokenAndWrap(current, token, startsWord, lines, room);
  };
  for (const [place, word] of (maxWidth === null ? [text] : cutWords(text, rule)).entries()) {
    const size = font.measureTextPlain(word);
    if (rule.splitsLongWords && size.width > room) {
      for (const character of word) add(character, font.measureTextPlain(character), true);
    } else {
      add(word, size, place > 0 || !last || rule.canBreakBetween(last, word.charAt(0)));
    }
  }
  return current;
}

/** Of the text right before; empty where a line may break in any case. */
function lastCharacter({ content }: RendererTextLine): string {
  const last = content.filter(({ code, width }) => code === null || width > 0).at(-1);
  return last?.code === null ? String(last.value).slice(-1) : "";
}

function cutWords(text: string, { canBreakBetween: mayBreak }: LineBreakRules): string[] {
  const words: string[] = [];
  let word = "";
  // By whole characters: emoji take two places in a text.
  for (const character of text) {
    if (word && mayBreak(word.slice(-1), character)) {
      words.push(word);
      word = "";
    }
    word += character;
  }
  return [...words, word];
}
