import { LanguageManager } from "../services";

/** Says between which neighbouring characters a line may break. */
export interface LineBreaking {
  mayBreak(before: string, after: string): boolean;
  /** Whether a word that is wider than the line is cut, instead of running past it. */
  cutsLongWords: boolean;
}

/** After blanks only. */
const spaceBased: LineBreaking = {
  mayBreak: (before) => before === " ",
  cutsLongWords: false,
};

/** Never at the start of a line: closing marks, punctuation, prolonged sounds and small kana. */
const notAtStart = new Set(
  '—…‥〳〴〵。.・、:;, ?!‼⁇⁈⁉‐゠–〜)]｝〕〉》」』】〙〗〟’"｠»ヽヾーァィゥェォッャュョヮヵヶぁぃぅぇぉっゃゅょゎゕゖㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ々〻',
);
/** Never at the end of a line: opening marks. */
const notAtEnd = new Set('([｛〔〈《「『【〘〖〝‘"｟«');
/** Latin words, numbers and dashes stay whole. */
const JOINED = /[A-Za-z0-9０-９—…‥〳〴〵]/;

const japanese: LineBreaking = {
  mayBreak: (before, after) => !notAtStart.has(after) && !notAtEnd.has(before) && !JOINED.test(before),
  cutsLongWords: true,
};

/** The rule of the current language. */
export function currentLineBreaking(): LineBreaking {
  return LanguageManager.language?.wordWrap === "japanese" ? japanese : spaceBased;
}

/** Cuts a text wherever a line may break in the current language. */
export function executeWordWrap(text: string): string[] {
  const { mayBreak } = currentLineBreaking();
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
