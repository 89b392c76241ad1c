import type { FontRecord } from "../engine/graphics/Font";
import { lcs } from "../runtime/texts";
import type { VariableContext } from "../runtime/VariableStore";
import { RecordManager } from "../services";
import { parseRuby } from "./rubyText";
import { isTextVariableCode, isVariableCode, type variableRules, variableText } from "./variableCodes";

/** A text code: a short command in braces, such as {C:2}. A numeric value becomes a whole number. */
interface TextCode {
  code: string;
  value: string | number;
  /** Parameters of the common event that the code CE calls. */
  values?: (string | number)[];
}

/** New format of the text after this piece. */
interface FormatChange {
  format: FontRecord;
}

/**
 * Part of a parsed text: plain text, "\n" for a line break, a change of format, or a text code for the layout or the
 * typing.
 */
export type TextPiece = string | FormatChange | TextCode;

/** Matches a text code or a line break. Everything else is plain text. */
const CODE_OR_BREAK = /\{([A-z]+):([^{}]+)\}|(\n)/;

/** Result of `split(CODE_OR_BREAK)`: plain text, a code's name, its value, a line break, plain text and so on. */
type SplitText = readonly (string | null | undefined)[];

/**
 * Returns the replacement of a text code: plain text, a text with further text codes (as `SplitText`), or a text code
 * that remains for the layout or the typing.
 */
export type CreateToken = (code: string, value: string) => string | SplitText | TextCode;

/**
 * Maximum depth of nested texts, such as macros within macros. Without a limit, a text that contains itself would never
 * end.
 */
const MAX_DEPTH = 10;

/**
 * Splits a text at its text codes and line breaks, and replaces the codes of names, variables and macros. After each
 * code, `readFormatChange` returns the new format, or null if the format is unchanged.
 */
export function parseTextCodes(
  text: string,
  makeToken: CreateToken,
  readFormatChange: () => FormatChange | null,
  depth = 0,
): TextPiece[] {
  const pieces: TextPiece[] = [];
  const parts = text.split(CODE_OR_BREAK);
  for (let index = 0; index < parts.length; index += 4) {
    appendPiece(pieces, parts[index] ?? "");
    const [code, value = "", lineBreak] = parts.slice(index + 1, index + 4);
    if (lineBreak) pieces.push(lineBreak);
    else if (code) for (const piece of resolveCode(code, value)) appendPiece(pieces, piece);
  }
  return pieces;

  function resolveCode(code: string, value: string): TextPiece[] {
    const token = makeToken(code, value);
    const formatChange = readFormatChange() ?? [];
    if (!isSplitText(token)) return [formatChange, token].flat();
    const whole = joinText(token);
    return [
      formatChange,
      depth < MAX_DEPTH ? parseTextCodes(whole, makeToken, readFormatChange, depth + 1) : whole,
    ].flat();
  }
}

function isSplitText(token: ReturnType<CreateToken>): token is SplitText {
  return Array.isArray(token);
}

function joinText(pieces: SplitText): string {
  const texts = pieces.map((piece, index) => {
    if (index % 4 === 1 && piece) return `{${piece}:${pieces[index + 1]}}`;
    return index % 4 === 2 ? "" : piece;
  });
  return texts.join("");
}

/**
 * Adds a piece. Merges adjacent texts, since an overridden `executeWordWrap` may break lines between separate texts.
 */
function appendPiece(pieces: TextPiece[], piece: TextPiece): void {
  const last = pieces.at(-1);
  if (piece === "") return;
  if (isPlainText(piece) && isPlainText(last)) pieces[pieces.length - 1] = last + piece;
  else pieces.push(piece);
}

function isPlainText(piece: TextPiece | undefined): piece is string {
  return typeof piece === "string" && piece !== "\n";
}

/**
 * Returns the replacement of a built-in text code. `context` selects the local variables. The texts of variables and
 * macros can contain further text codes.
 */
export function createToken(
  code: string,
  rawValue: string,
  context: VariableContext | null,
  rules: typeof variableRules,
): ReturnType<CreateToken> {
  const value = parseValue(rawValue);
  if (code === "N") return String(lcs(RecordManager.characters[value]?.name ?? ""));
  if (code === "M") return [macroText(value)];
  if (code === "RT") return { code, value, ...parseRuby(value) };
  if (code === "CE") return createEventCall(rawValue);
  if (!isVariableCode(code)) return { code, value };
  const text = variableText(code, rawValue, context, rules);
  return isTextVariableCode(code) ? [text] : text;
}

/** Reads the value of the code CE: `3/"a text"/2.5` calls the common event 3 with a text and a number. */
export function createEventCall(rawValue: string): Required<TextCode> {
  const [event = "", ...texts] = rawValue.split("/");
  const values = texts.map((text) => {
    const quoted = /^"(.*)"$/s.exec(text);
    return quoted ? quoted[1]! : text.trim() === "" || Number.isNaN(Number(text)) ? text : Number(text);
  });
  return { code: "CE", value: parseValue(event), values };
}

/** Returns the text of a macro. Only macros of type 0 are texts; the scripts of other macros are never run. */
function macroText(name: string | number): string {
  const macro = RecordManager.system.textMacros?.find((candidate) => candidate.name === name);
  return macro?.type === 0 ? macro.content : "";
}

function parseValue(value: string): string | number {
  const number = value.trim() === "" ? Number.NaN : Number(value);
  return Number.isFinite(number) ? Math.trunc(number) : value;
}
