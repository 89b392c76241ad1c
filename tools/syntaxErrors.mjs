import { readFileSync } from "node:fs";
import path from "node:path";

/** Path of a file as messages write it: from the project's folder on, and with slashes on every system. */
const relativePath = (file) => path.relative("", file).replaceAll(path.sep, "/");

/**
 * Tells why a bundle was not made. Who adds to the lists in `game/` is often no programmer: there the line is told, and
 * what is missing, in plain words.
 * @param {Error & { errors?: { code?: string, message: string, loc?: { file?: string, line: number, column: number } }[] }} mistake
 * @param {(file: string) => string} read
 */
export function explainSyntaxError(
  { message, errors: [first] = [] },
  read = (file) => readFileSync(file, "utf8"),
) {
  const file = relativePath(first?.loc?.file ?? "");
  if (first?.code !== "PARSE_ERROR" || !file.startsWith("game/")) return message;
  const { line, column } = first.loc;
  const lines = read(file).split(/\r?\n/);
  const tell = (place, fault) => `${file}:${place + 1}: ${fault}\n    ${lines[place].trim()}`;
  const unquoted = findUnquotedName(lines[line - 1]);
  if (unquoted) return tell(line - 1, `plain quotation marks are missing: "${unquoted}"`);
  if (first.message.includes("Unterminated string")) return tell(line - 1, "a quotation mark is missing");
  if (!first.message.includes("Expected `,`") || lines[line - 1].slice(0, column).trim())
    return tell(line - 1, "a comma, a colon or a bracket is missing here, or one is too many here or above");
  // Noticed at the next thing, it belongs behind the last one.
  const last = lines.findLastIndex((text, place) => place < line - 1 && !/^\s*(\/\/.*)?$/.test(text));
  return tell(last, "a comma is missing at the end of this line");
}

/** Names that need plain quotation marks: one with others, and two that code takes for several words. */
const unquotedNamePatterns = [
  /[“„‘«]([^“”„‘’«»"]+)[“”’»]/,
  // Pak Gilbert: {
  /(?:^|[{,])\s*([\p{L}\p{N}]+(?:[ .'’&/-]+[\p{L}\p{N}]+)+)\s*:\s*["{\d]/u,
  // picture: Pak Gilbert }
  /:\s*(\p{L}+(?: +[\p{L}\p{N}]+)+)\s*[,}]/u,
  // Scene 7,
  /^\s*(\p{Lu}\p{L}*(?: +[\p{L}\p{N}]+)+),?$/u,
];

/** @param {string} line */
function findUnquotedName(line) {
  const rest = line.replace(/"[^"]*"/g, '""');
  return unquotedNamePatterns.map((form) => form.exec(rest)?.[1]).find(Boolean);
}

/**
 * Tells a name in the lists of `game/` that stands without quotation marks, which only fails when the list is read.
 * Nothing when something else has gone wrong.
 * @param {Error} mistake
 */
export function explainUndefinedName({ message, stack = "" }) {
  const [, name] = /^(\S+) is not defined$/.exec(message) ?? [];
  const [, file = "", line] = /\((.+):(\d+):\d+\)/.exec(stack) ?? [];
  const place = relativePath(file);
  if (!name || !place.startsWith("game/")) return undefined;
  return `${place}:${line}: quotation marks are missing: "${name}"`;
}
