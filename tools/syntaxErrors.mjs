import { readFileSync } from "node:fs";
import path from "node:path";

/** Returns a path for error messages: relative to the project's folder, and with slashes on every system. */
const relativePath = (file) => path.relative("", file).replaceAll(path.sep, "/");

/**
 * Returns the message of an error from the bundler. For a syntax error in `game/`, names the line and explains the
 * mistake in simple words, because writers who do not program edit the lists there.
 * @param {Error & { errors?: { code?: string, message: string, loc?: { file?: string, line: number, column: number } }[] }} error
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
  const formatError = (index, text) => `${file}:${index + 1}: ${text}\n    ${lines[index].trim()}`;
  const unquoted = findUnquotedName(lines[line - 1]);
  if (unquoted) return formatError(line - 1, `write this name in straight quotation marks: "${unquoted}"`);
  if (first.message.includes("Unterminated string"))
    return formatError(line - 1, "a quotation mark is missing in this line");
  if (!first.message.includes("Expected `,`") || lines[line - 1].slice(0, column).trim())
    return formatError(
      line - 1,
      "a comma, a colon or a bracket is missing here, or there is one too many in this line or above",
    );
  // The parser reports the next entry, but the comma is missing after the previous one.
  const last = lines.findLastIndex((text, index) => index < line - 1 && !/^\s*(\/\/.*)?$/.test(text));
  return formatError(last, "a comma is missing at the end of this line");
}

/** Patterns that find a name without straight quotation marks. */
const unquotedNamePatterns = [
  // Typographic quotation marks, as in: “Pak Gilbert”: {
  /[“„‘«]([^“”„‘’«»"]+)[“”’»]/,
  // A key, as in: Pak Gilbert: {
  /(?:^|[{,])\s*([\p{L}\p{N}]+(?:[ .'’&/-]+[\p{L}\p{N}]+)+)\s*:\s*["{\d]/u,
  // A value, as in: picture: Pak Gilbert }
  /:\s*(\p{L}+(?: +[\p{L}\p{N}]+)+)\s*[,}]/u,
  // An entry of a list, as in: Scene 7,
  /^\s*(\p{Lu}\p{L}*(?: +[\p{L}\p{N}]+)+),?$/u,
];

/** @param {string} line */
function findUnquotedName(line) {
  const rest = line.replace(/"[^"]*"/g, '""');
  return unquotedNamePatterns.map((pattern) => pattern.exec(rest)?.[1]).find(Boolean);
}

/**
 * Returns an explanation if a name in `game/` is undefined, and undefined for all other errors. The name is usually a
 * word without quotation marks in a list, which is valid syntax and fails only when the list is loaded.
 * @param {Error} error
 */
export function explainUndefinedName({ message, stack = "" }) {
  const [, name] = /^(\S+) is not defined$/.exec(message) ?? [];
  const [, file = "", line] = /\((.+):(\d+):\d+\)/.exec(stack) ?? [];
  const position = relativePath(file);
  if (!name || !position.startsWith("game/")) return undefined;
  return `${position}:${line}: write this name in quotation marks: "${name}"`;
}
