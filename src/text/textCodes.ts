import type { FontRecord } from "../engine/graphics/Font";
import { lcs } from "../runtime/texts";
import type { VariableContext } from "../runtime/VariableStore";
import { RecordManager } from "../services";
import { isTextVariableCode, isVariableCode, variableText } from "./variableCodes";

/** A text code: a short command in braces, such as `{C:2}`. A value that reads as a number is a whole one. */
interface TextCode {
  code: string;
  value: string | number;
}

/** The look of the text from here on. */
interface FormatChange {
  format: FontRecord;
}

/** Plain text, "\n" for a line break, a look, or a code that the layout or the typing acts on. */
export type TextPiece = string | FormatChange | TextCode;

/** Names are case-sensitive; whatever does not match is plain text. */
const CODE_OR_BREAK = /\{([A-z]+):([^{}]+)\}|(\n)/;

/** A text as `CODE_OR_BREAK` cuts it: between its parts stand a code's name, its value and a line break, or nothing. */
type SplitText = readonly (string | null | undefined)[];

/**
 * What stands in the place of a code: a text as it is, one that may hold codes itself, in pieces, or a code that the
 * layout or the typing acts on.
 */
export type CreateToken = (code: string, value: string) => string | SplitText | TextCode;

/** A text that names itself would go on for ever. */
const MAX_DEPTH = 10;

/**
 * Cuts a text at its codes and line breaks, and puts names, variables and macros in place of their codes. `takeLook`
 * tells after each code whether that has changed the look.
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
    const look = readFormatChange() ?? [];
    if (!isSplitText(token)) return [look, token].flat();
    const whole = joinText(token);
    return [
      look,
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

/** Neighbouring texts become one, so that no line breaks between a name and the comma behind it. */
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
 * The codes of the engine, for a text that means the local variables of a context. Texts of variables and macros may
 * hold codes themselves.
 */
export function createToken(
  code: string,
  rawValue: string,
  context?: VariableContext | null,
): ReturnType<CreateToken> {
  const value = parseValue(rawValue);
  if (code === "N") return String(lcs(RecordManager.characters[value]?.name ?? ""));
  if (code === "M") return [macroText(value)];
  if (!isVariableCode(code)) return { code, value };
  const text = variableText(code, rawValue, context);
  return isTextVariableCode(code) ? [text] : text;
}

/** Only macros of type 0 are texts; stored scripts are never run. */
function macroText(name: string | number): string {
  const macro = RecordManager.system.textMacros?.find((candidate) => candidate.name === name);
  return macro?.type === 0 ? macro.content : "";
}

function parseValue(value: string): string | number {
  const number = value.trim() === "" ? Number.NaN : Number(value);
  return Number.isFinite(number) ? Math.trunc(number) : value;
}
