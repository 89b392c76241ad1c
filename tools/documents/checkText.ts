import { type Face, hasLetter, textWidth } from "../../art/lib/lettering";
import { choiceMenu, messageBox, type Rect } from "../../game/geometry";
import type { ScriptLines } from "./ScriptLines";

// The letters are those that the game shows; what fits here fits on every phone.

const menuRow = { face: "choice", size: 27, width: choiceMenu.firstRow.width - 70 } as const;
const message = {
  face: "text",
  size: messageBox.letterSize,
  width: messageBox.message.width - 12,
  lines: 4,
} as const;

/** The engine's own rows, lettered in small capitals, which are wider. */
const choice = { face: "choice", size: 30, smallCapitals: 1.2, margin: 20 } as const;
const choiceColumnWidth = 750;

export function checkMenuRow(text: string, lines: ScriptLines): void {
  checkLetters(text, menuRow.face, lines);
  if (text.includes("\n")) lines.fail(`"${text}" does not fit its row: it holds one line`);
  const width = textWidth(text, menuRow.size, menuRow);
  if (width > menuRow.width)
    lines.fail(`"${text}" does not fit its row: ${Math.ceil(width)} of ${menuRow.width} pixels`);
}

export function checkChoice(text: string, area: Rect | undefined, lines: ScriptLines): void {
  checkLetters(text, choice.face, lines);
  const room = (area?.width ?? choiceColumnWidth) - 2 * choice.margin;
  const width = textWidth(text, choice.size, choice) * choice.smallCapitals;
  if (width > room) lines.fail(`"${text}" does not fit its row: ${Math.ceil(width)} of ${room} pixels`);
}

export function checkMessage(text: string, lines: ScriptLines): void {
  checkLetters(text, message.face, lines);
  const count = text.split("\n").reduce((sum, line) => sum + wrappedLines(line, message), 0);
  if (count > message.lines) lines.fail(`the message fills ${count} lines, the box holds ${message.lines}`);
}

function checkLetters(text: string, face: Face, lines: ScriptLines): void {
  const strange = [...text].find((letter) => letter !== "\n" && !hasLetter(letter, face));
  if (strange) lines.fail(`the game's letters have no "${strange}"`);
}

function wrappedLines(
  text: string,
  { face, size, width }: { face: Face; size: number; width: number },
): number {
  const blank = textWidth(" ", size, { face });
  let lines = 1;
  let used = 0;
  for (const word of text.split(" ")) {
    const wordWidth = textWidth(word, size, { face });
    // The blank behind a word belongs to its line.
    if (used > 0 && used + blank + wordWidth + blank > width) {
      lines++;
      used = wordWidth;
    } else used += (used > 0 ? blank : 0) + wordWidth;
  }
  return lines;
}
