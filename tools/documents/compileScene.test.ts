import { expect, test } from "vitest";
import { flatten } from "../../game/words/command";
import { compileScene } from "./compileScene";

const compile = (script: string) => flatten(compileScene("Scene 5", script, "scene-5.txt"));

test.each([
  ["[background rumah3]", 1, 'unknown background "rumah3"'],
  ["\n[dance]", 2, 'unknown direction "dance"'],
  ["Alvin: Kak?\nAlvni: Kak!", 2, 'unknown character "Alvni"'],
  ["[join Alvni 1 2]", 1, 'unknown character "Alvni"'],
  ["[change Scene 66]", 1, 'unknown scene "Scene 66"'],
  ['[menu]\n> "Ya." -> Scene 66', 2, 'unknown scene "Scene 66"'],
  ['[menu]\n> "Ya." Scene 6', 2, "a row looks like this"],
  ["[menu]\nAlvin: Kak?", 1, "a menu without rows"],
  [`[menu]\n${'> "Ya." -> Scene 6\n'.repeat(4)}`, 5, "3 rows at most"],
  [`[menu]\n> "${"Ya, Kak. ".repeat(12)}" -> Scene 6`, 2, "does not fit its row"],
  [`[choices]\n> "Kita butuh uangnya, Ma." -> a @ 0 0 200 50`, 2, "does not fit its row"],
  [`Alvin: ${"Satu baris.\\n".repeat(6)}`, 1, "fills 7 lines"],
  ['[switch "Lapar" on]', 1, "unknown switch"],
  ['[if "In Game" on]\nAlvin: Kak?', 3, "[end if] is missing"],
  ["[end if]", 1, "there is no [if] before this"],
  ["[unlock Hom]", 1, 'the gallery has no picture "Hom"'],
])("a mistake in a script stops the build and names its line: %j", (script, line, fault) => {
  expect(() => compile(script)).toThrow(`scene-5.txt:${line}: `);
  expect(() => compile(script)).toThrow(fault);
});

test("both blocks of a condition stand one step deeper, what follows does not", () => {
  const script = '[if "In Game" off]\n[label a]\n[else]\n[label b]\n[end if]\n[label c]';
  expect(compile(script).map(({ id, indent }) => [id, indent])).toEqual([
    ["gs.Condition", 0],
    ["gs.Label", 1],
    ["gs.ConditionElse", 0],
    ["gs.Label", 1],
    ["gs.Label", 0],
  ]);
});
