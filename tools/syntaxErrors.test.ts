import { readFileSync } from "node:fs";
import path from "node:path";
import { rolldown } from "rolldown";
import { expect, test } from "vitest";
import { explainSyntaxError, explainUndefinedName } from "./syntaxErrors.mjs";

const file = path.resolve("game/database/characters.ts");
/** As an editor on Windows may save it. */
const source = readFileSync(file, "utf8").replaceAll("\n", "\r\n");

test.each([
  ['shownAs: " " },', 'shownAs: " " }', "a comma is missing at the end of this line"],
  ["none },\r\n  // Only", "none }\r\n  // Only", "a comma is missing at the end of this line"],
  ['shownAs: " " },', 'shownAs: "  },', "a quotation mark is missing"],
  ['"Pak Gilbert": {', "Pak Gilbert: {", 'plain quotation marks are missing: "Pak Gilbert"'],
  ['"Pak Gilbert": {', "“Pak Gilbert”: {", 'plain quotation marks are missing: "Pak Gilbert"'],
  ["narrator: {", "narrator {", "a comma, a colon or a bracket is missing here"],
  ["name: shownAs,", "name shownAs,", "a comma, a colon or a bracket is missing here"],
])("what is left out in a list is told with its line: %j became %j", async (written, typed, fault) => {
  const text = source.replace(written, typed);
  const load = (id: string) => (id === file ? text : null);
  const bundle = await rolldown({ input: file, external: /^\.\./, plugins: [{ name: "typo", load }] });
  const mistake = await bundle.generate().catch((error) => error);
  const line = source.slice(0, source.indexOf(written)).split("\n").length;
  expect(explainSyntaxError(mistake, () => text)).toContain(`game/database/characters.ts:${line}: ${fault}`);
});

test("a name without quotation marks is told with its line, and no other mistake is taken for one", () => {
  const { stack } = new Error(`\n    at <anonymous> (${file}:88:20)`);
  expect(explainUndefinedName({ name: "ReferenceError", message: "Rini is not defined", stack })).toBe(
    'game/database/characters.ts:88: quotation marks are missing: "Rini"',
  );
  expect(explainUndefinedName(new Error("Rini is not defined"))).toBeUndefined();
  expect(explainUndefinedName({ name: "TypeError", message: "x is not a function", stack })).toBeUndefined();
});
