import { type Face, hasLetter, textWidth } from "../../art/lib/lettering";
import { choiceMenu, messageBox, type Rect, screenSize } from "../../game/geometry";
import type { ScriptLines } from "./ScriptLines";

// The letters are those that the game shows; what fits here fits on every phone.

const messageText = { letterSize: messageBox.letterSize, width: messageBox.message.width - 12, lines: 5 };
/** Pauses, sounds and events among the letters. */
const textCode = /\{(W|SP|CE):[^{}]+\}/g;
const menuRow = { letterSize: 27, width: choiceMenu.firstRow.width - 70 };
/** The engine's own rows, lettered in small capitals, which are a fifth wider. */
const choiceRow = { letterSize: 30 * 1.2, columnWidth: 750, margin: 20 };
/** Beside its line in the log, where a name has less room than on the name plate. */
const loggedName = { letterSize: 25, width: screenSize.width / 4 - 26 };

export const requireReadableMenuRow = (text: string, lines: ScriptLines): void =>
  requireReadableRow(text, menuRow, lines);

export function requireReadableChoice(text: string, area: Rect | undefined, lines: ScriptLines): void {
  const width = (area?.width ?? choiceRow.columnWidth) - 2 * choiceRow.margin;
  requireReadableRow(text, { letterSize: choiceRow.letterSize, width }, lines);
  if (area && area.height < choiceRow.letterSize)
    lines.fail(`the row is lower than its letters: ${area.height} of ${choiceRow.letterSize} pixels`);
}

function requireReadableRow(
  text: string,
  row: { letterSize: number; width: number },
  lines: ScriptLines,
): void {
  requireLetters(text, "choice", lines);
  if (text.includes("\n")) lines.fail("the text of a row is one line");
  const width = textWidth(text, row.letterSize, { face: "choice" });
  if (width > row.width)
    lines.fail(`the text does not fit its row: ${Math.ceil(width)} of ${row.width} pixels`);
}

/** A speaker's name as the player sees it. */
export function requireReadableSpeakerName(name: string, lines: ScriptLines): void {
  requireLetters(name, "title", lines);
  const width = textWidth(name, loggedName.letterSize, { face: "choice" });
  if (width > loggedName.width)
    lines.fail(
      `"${name}" does not fit the log: ${Math.ceil(width)} of ${loggedName.width} pixels; game/database/characters.ts can show a shorter name: { shownAs: "…" }`,
    );
}

export function requireReadableMessage(text: string, lines: ScriptLines): void {
  requireLetters(text, "text", lines);
  const count = text
    .replace(textCode, "")
    .split("\n")
    .reduce((sum, line) => sum + countWrappedLines(line, lines), 0);
  if (count > messageText.lines)
    lines.fail(`the message fills ${count} lines, the box holds ${messageText.lines}`);
}

function requireLetters(text: string, face: Face, lines: ScriptLines): void {
  const strange = [...text].find((letter) => letter !== "\n" && !hasLetter(letter, face));
  if (strange) lines.fail(`the game's letters have no "${strange}"`);
}

function countWrappedLines(text: string, lines: ScriptLines): number {
  const blank = textWidth(" ", messageText.letterSize);
  let count = 1;
  let used = 0;
  for (const word of text.split(" ")) {
    const width = textWidth(word, messageText.letterSize);
    if (width > messageText.width) lines.fail(`"${word}" is wider than the message box`);
    // The blank behind a word belongs to its line.
    if (used > 0 && used + blank + width + blank > messageText.width) {
      count++;
      used = width;
    } else used += (used > 0 ? blank : 0) + width;
  }
  return count;
}
