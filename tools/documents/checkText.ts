import { type Face, hasLetter, textWidth } from "../../art/lib/lettering";
import { choiceMenu, messageBox, type Rect, screenSize } from "../../game/geometry";
import type { ScriptLines } from "./ScriptLines";

// The letters are those that the game shows; what fits here fits on every phone.

const message = { letterSize: messageBox.letterSize, width: messageBox.message.width - 12, lines: 5 };
/** Pauses, sounds and events among the letters. */
const silentCode = /\{(W|SP|CE):[^{}]+\}/g;
const menuRow = { letterSize: 27, width: choiceMenu.firstRow.width - 70 };
/** The engine's own rows, lettered in small capitals, which are a fifth wider. */
const choice = { letterSize: 30 * 1.2, columnWidth: 750, margin: 20 };
/** Beside its line in the log, where a name has less room than on the name plate. */
const loggedName = { letterSize: 25, width: screenSize.width / 4 - 26 };

export const checkMenuRow = (text: string, lines: ScriptLines): void => checkRow(text, menuRow, lines);

export function checkChoice(text: string, area: Rect | undefined, lines: ScriptLines): void {
  const width = (area?.width ?? choice.columnWidth) - 2 * choice.margin;
  checkRow(text, { letterSize: choice.letterSize, width }, lines);
  if (area && area.height < choice.letterSize)
    lines.fail(`the row is lower than its letters: ${area.height} of ${choice.letterSize} pixels`);
}

function checkRow(text: string, row: { letterSize: number; width: number }, lines: ScriptLines): void {
  checkLetters(text, "choice", lines);
  if (text.includes("\n")) lines.fail("the text of a row is one line");
  const width = textWidth(text, row.letterSize, { face: "choice" });
  if (width > row.width)
    lines.fail(`the text does not fit its row: ${Math.ceil(width)} of ${row.width} pixels`);
}

/** A speaker's name as the player sees it. */
export function checkName(name: string, lines: ScriptLines): void {
  checkLetters(name, "title", lines);
  const width = textWidth(name, loggedName.letterSize, { face: "choice" });
  if (width > loggedName.width)
    lines.fail(
      `"${name}" does not fit the log: ${Math.ceil(width)} of ${loggedName.width} pixels; game/database/characters.ts can show a shorter name: { shownAs: "…" }`,
    );
}

export function checkMessage(text: string, lines: ScriptLines): void {
  checkLetters(text, "text", lines);
  const count = text
    .replace(silentCode, "")
    .split("\n")
    .reduce((sum, line) => sum + wrappedLines(line, lines), 0);
  if (count > message.lines) lines.fail(`the message fills ${count} lines, the box holds ${message.lines}`);
}

function checkLetters(text: string, face: Face, lines: ScriptLines): void {
  const strange = [...text].find((letter) => letter !== "\n" && !hasLetter(letter, face));
  if (strange) lines.fail(`the game's letters have no "${strange}"`);
}

function wrappedLines(text: string, lines: ScriptLines): number {
  const blank = textWidth(" ", message.letterSize);
  let count = 1;
  let used = 0;
  for (const word of text.split(" ")) {
    const width = textWidth(word, message.letterSize);
    if (width > message.width) lines.fail(`"${word}" is wider than the message box`);
    // The blank behind a word belongs to its line.
    if (used > 0 && used + blank + width + blank > message.width) {
      count++;
      used = width;
    } else used += (used > 0 ? blank : 0) + width;
  }
  return count;
}
