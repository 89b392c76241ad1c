/*
 * Checks the explanations of typing mistakes against the real character list. Each syntax case
 * breaks a copy of the list in memory, lets the bundler fail on it, and compares the explanation
 * with the line of the change. Undefined names are checked with made-up stack traces instead, so
 * nothing is run for them.
 */
import { readFileSync } from "node:fs";
import path from "node:path";
import { rolldown } from "rolldown";
import { expect, test } from "vitest";
import { explainSyntaxError, explainUndefinedName } from "./syntaxErrors.mjs";

const file = path.resolve("game/database/characters.ts");
/** Source text with the line ends of Windows, which some editors write. */
const source = readFileSync(file, "utf8").replaceAll("\n", "\r\n");

// Each row holds text that must occur in the list, its mistyped form and the expected explanation.
// In the second row a comment follows, which the search for the missing comma must skip.
test.each([
  ['shownAs: " " },', 'shownAs: " " }', "a comma is missing at the end of this line"],
  ["noExpression },\r\n  //", "noExpression }\r\n  //", "a comma is missing at the end of this line"],
  ['shownAs: " " },', 'shownAs: "  },', "a quotation mark is missing"],
  ['"Pak Gilbert": {', "Pak Gilbert: {", 'write this name in straight quotation marks: "Pak Gilbert"'],
  ['"Pak Gilbert": {', "“Pak Gilbert”: {", 'write this name in straight quotation marks: "Pak Gilbert"'],
  ["narrator: {", "narrator {", "a comma, a colon or a bracket is missing here"],
  ["name: shownAs,", "name shownAs,", "a comma, a colon or a bracket is missing here"],
])(
  "a missing character in a list is reported with its line: %j became %j",
  async (written, typed, message) => {
    const text = source.replace(written, typed);
    // Null lets the bundler load other modules as usual.
    const load = (id: string) => (id === file ? text : null);
    const bundle = await rolldown({ input: file, external: /^\.\./, plugins: [{ name: "typo", load }] });
    const error = await bundle.generate().catch((caught) => caught);
    const line = source.slice(0, source.indexOf(written)).split("\n").length;
    expect(explainSyntaxError(error, () => text)).toContain(
      `game/database/characters.ts:${line}: ${message}`,
    );
  },
);

test("a name without quotation marks is reported with its line, and other errors are not mistaken for it", () => {
  // The stack starts with the message, so this invented position is found before the real ones.
  const { stack } = new Error(`\n    at <anonymous> (${file}:88:20)`);
  expect(explainUndefinedName({ name: "ReferenceError", message: "Rini is not defined", stack })).toBe(
    'game/database/characters.ts:88: write this name in quotation marks: "Rini"',
  );
  expect(explainUndefinedName(new Error("Rini is not defined"))).toBeUndefined();
  expect(explainUndefinedName({ name: "TypeError", message: "x is not a function", stack })).toBeUndefined();
});
