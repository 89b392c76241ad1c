import { readFileSync } from "node:fs";
import path from "node:path";

/**
 * Tells why a bundle was not made. Who adds to the lists in `game/` is often no programmer: there the line is told, and
 * what is missing, in plain words.
 * @param {Error & { errors?: { code?: string, message: string, loc?: { file?: string, line: number, column: number } }[] }} mistake
 * @param {(file: string) => string} read
 */
export function tellSyntax({ message, errors: [first] = [] }, read = (file) => readFileSync(file, "utf8")) {
  const file = path.relative("", first?.loc?.file ?? "");
  if (first?.code !== "PARSE_ERROR" || !file.startsWith(`game${path.sep}`)) return message;
  const { line, column } = first.loc;
  const lines = read(file).split("\n");
  const tell = (place, fault) => `${file}:${place + 1}: ${fault}\n    ${lines[place].trim()}`;
  const unquoted = findUnquoted(lines[line - 1], column);
  if (unquoted) return tell(line - 1, `plain quotation marks are missing: "${unquoted}"`);
  if (first.message.includes("Unterminated string")) return tell(line - 1, "a quotation mark is missing");
  if (!first.message.includes("Expected `,`") || lines[line - 1].slice(0, column).trim())
    return tell(line - 1, "a comma, a colon or a bracket is missing here, or one is too many here or above");
  // Noticed at the next thing, it belongs behind the last one.
  const last = lines.findLastIndex((text, place) => place < line - 1 && !/^\s*(\/\/.*)?$/.test(text));
  return tell(last, "a comma is missing at the end of this line");
}

/**
 * A name at a place of a line that needs plain quotation marks: it has curly ones, or is more than one word without any.
 * @param {string} line
 * @param {number} column
 */
function findUnquoted(line, column) {
  const start = line.slice(0, column).search(/[^",:;{}[\]()]*$/);
  const [typed = "", name = ""] =
    /^\s*["“„‘«]?((?!\d+\s)[\p{L}\p{N}][^"“”„«»:,;{}[\]()]*?)[“”’»]?\s*[:,}\]]/u.exec(line.slice(start)) ??
    [];
  const isWord = /^[\p{L}_][\p{L}\p{N}_]*$/u.test(name);
  return /[“”„‘’«»]/.test(typed) || !(isWord || typed.includes('"')) ? name : undefined;
}

/**
 * Tells a name in the lists of `game/` that stands without quotation marks, which only fails when the list is read.
 * Nothing when something else has gone wrong.
 * @param {Error} mistake
 */
export function tellUnquoted({ message, stack = "" }) {
  const [, name] = /^(\S+) is not defined$/.exec(message) ?? [];
  const [, file = "", line] = /\((.+):(\d+):\d+\)/.exec(stack) ?? [];
  const place = path.relative("", file);
  if (!name || !place.startsWith(`game${path.sep}`)) return undefined;
  return `${place}:${line}: quotation marks are missing: "${name}"`;
}
