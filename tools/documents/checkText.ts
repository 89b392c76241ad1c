import { type Face, hasLetter, textWidth } from "../../art/lib/lettering";
import { choiceMenu, messageBox, type Rect, screenSize } from "../../game/geometry";
import type { ScriptLines } from "./ScriptLines";

// The functions in this file measure texts with the game's own fonts, so a text that fits here fits on every phone.

const messageText = { letterSize: messageBox.letterSize, width: messageBox.message.width - 12, lines: 5 };
/** Text codes for pauses, sounds and common events, which take up no space. */
const textCode = /\{(W|SP|CE):[^{}]+\}/g;
const menuRow = { letterSize: 27, width: choiceMenu.firstRow.width - 70 };
/**
 * Layout of a row of [choices]. The game shrinks a text that is wider than its row without the margins. Small letters
 * are drawn as capitals in `smallCapitalSize`.
 */
const choiceRow = { letterSize: 30, smallCapitalSize: 21, columnWidth: 750, margin: 23, minHeight: 36 };
/** Speaker's name in the log, where it has less space than on the name plate. */
const loggedName = { letterSize: 25, width: screenSize.width / 4 - 26 };

export function requireReadableMenuRow(text: string, lines: ScriptLines): void {
  const width = textWidth(text, menuRow.letterSize, { face: "choice" });
  requireReadableRow(text, width, menuRow.width, lines);
}

export function requireReadableChoice(text: string, area: Rect | undefined, lines: ScriptLines): void {
  const available = (area?.width ?? choiceRow.columnWidth) - 2 * choiceRow.margin;
  requireReadableRow(text, choiceWidth(text), available, lines);
  if (area && area.height < choiceRow.minHeight)
    lines.fail(
      `the last number after @ is the height of the answer; it must be at least ${choiceRow.minHeight}`,
    );
}

function choiceWidth(text: string): number {
  const { letterSize, smallCapitalSize } = choiceRow;
  const widths = Array.from(text.matchAll(/(\p{Ll}+)|\P{Ll}+/gu), ([letters, smallLetters]) =>
    textWidth(letters.toUpperCase(), smallLetters ? smallCapitalSize : letterSize, { face: "choice" }),
  );
  return widths.reduce((sum, width) => sum + width, 0);
}

function requireReadableRow(text: string, width: number, available: number, lines: ScriptLines): void {
  requireLetters(text, "choice", lines);
  if (text.includes("\n")) lines.fail("an answer must be a single line; remove \\n");
  if (width > available)
    lines.fail(
      `the answer is too long: it needs ${Math.ceil(width)} pixels, but there are only ${available}; shorten it`,
    );
}

/** Fails if the message log cannot show a speaker's name. `name` is the name that players see. */
export function requireReadableSpeakerName(name: string, lines: ScriptLines): void {
  requireLetters(name, "title", lines);
  const width = textWidth(name, loggedName.letterSize, { face: "choice" });
  if (width > loggedName.width)
    lines.fail(
      `the name "${name}" is too long for the message log: it needs ${Math.ceil(width)} pixels, but there are only ${loggedName.width}; write a shorter one in game/database/characters.ts: { shownAs: "…" }`,
    );
}

export function requireReadableMessage(text: string, lines: ScriptLines): void {
  requireLetters(text, "text", lines);
  const count = text
    .replace(textCode, "")
    .split("\n")
    .reduce((sum, line) => sum + countWrappedLines(line, lines), 0);
  if (count > messageText.lines)
    lines.fail(
      `the message has ${count} lines, but the message box has space for only ${messageText.lines}; divide it into two messages`,
    );
}

function requireLetters(text: string, face: Face, lines: ScriptLines): void {
  const missing = [...text].find((letter) => letter !== "\n" && !hasLetter(letter, face));
  if (missing) lines.fail(`the game's font cannot show "${missing}"; remove or replace it`);
}

function countWrappedLines(text: string, lines: ScriptLines): number {
  const space = textWidth(" ", messageText.letterSize);
  let count = 1;
  let used = 0;
  for (const word of text.split(" ")) {
    const width = textWidth(word, messageText.letterSize);
    if (width > messageText.width)
      lines.fail(`"${word}" is too long for one line of the message box; divide it with a space`);
    // Count the space after the word too, because the game does so when it wraps lines.
    if (used > 0 && used + space + width + space > messageText.width) {
      count++;
      used = width;
    } else used += (used > 0 ? space : 0) + width;
  }
  return count;
}
