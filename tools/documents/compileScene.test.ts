import { expect, test } from "vitest";
import { flatten } from "../../game/builders/command";
import type { StorySceneName } from "../../game/names/scenes";
import { compileScene } from "./compileScene";

const scenes: StorySceneName[] = ["Scene 5", "Scene 6"];
const compile = (text: string) =>
  flatten(compileScene({ scene: "Scene 5", text, file: "scene-5.txt" }, scenes));

test.each([
  ["[background rumah3]", 1, 'no background "rumah3"; did you mean "rumah2"?'],
  ['[background "Rumah2.png"]', 1, 'did you mean "rumah2"?'],
  ["[background]", 1, "the name of the background is missing"],
  ["background rumah2", 1, "stands in square brackets: [background …]"],
  ["\n[choice]", 2, 'no direction "choice"; did you mean "choices"?'],
  ["[box onn]", 1, "on or off belongs at the end"],
  ["[box on] Alvin: Kak?", 1, "stands alone on its line"],
  ["[clear all]", 1, '"all" has no meaning here'],
  ["Alvin: Kak?\nAlvni: Kak!", 2, 'no character "Alvni"; did you mean "Alvin"?'],
  ["Malam itu hujan.", 1, "a message looks like this"],
  ["-- Malam itu hujan.", 1, "a note begins with #"],
  ["Malam itu: hujan.", 1, "begins with narrator:"],
  ["Alvin: Kak? 🙏", 1, 'have no "🙏"'],
  [`Alvin: ${"Satu baris.\\n".repeat(6)}`, 1, "fills 7 lines"],
  [`Alvin: ${"A".repeat(80)}!`, 1, "is wider than the message box"],
  ["[join Alvni 1 2]", 1, 'no character "Alvni"'],
  ["[join Alvin]", 1, "name, x and y are needed"],
  ["[join Alvin 900 -50]", 1, '"Alvin" would stand outside the screen; 100 -120 is its middle'],
  ["[join Pak Gilbert 1 2]", 1, '"Pak Gilbert" has no picture'],
  ["[change Scene 66]", 1, 'no scene "Scene 66"; did you mean "Scene 6"?'],
  ['> "Ya." -> Scene 6', 1, "a row stands below [menu]"],
  ['[menu]\n> "Ya." -> Sceen 6', 2, 'no scene "Sceen 6"; did you mean "Scene 6"?'],
  ['[menu]\n> "Ya." Scene 6', 2, "a row looks like this"],
  ['[menu]\n> "Ya." -> Scene 6\n"Tidak." -> Scene 5', 3, "a row looks like this"],
  ["[menu]\nAlvin: Kak?", 2, "rows belong right below a menu"],
  [`[menu]\n${'> "Ya." -> Scene 6\n'.repeat(4)}`, 5, "3 rows at most"],
  [`[menu]\n> "${"Ya, Kak. ".repeat(12)}" -> Scene 6`, 2, "does not fit its row"],
  [`[choices]\n> "Kita butuh uangnya, Ma." -> a @ 0 0 200 50`, 2, "does not fit its row"],
  ['[choices]\n> "Ya,\\nKak." -> a', 2, "the text of a row is one line"],
  ['[choices]\n> "Ya." -> a @ 306, 388, 608, 50', 2, "x, y, width and height"],
  ['[choices]\n> "Ya." -> a @ 300 200 600 20', 2, "lower than its letters"],
  ['[choices]\n> "Ya." -> a @ 900 200 600 50', 2, "leaves the screen, which is 1280 wide and 720 high"],
  [
    '[choices]\n> "Ya." -> a @ 300 200 600 50\n> "Tidak." -> a @ 300 250 600 50\n> "Nanti." -> a @ 400 299 600 50',
    4,
    'lies on another one: "Tidak."',
  ],
  ['[choices]\n> "Ya." -> a @ 300 200 600 50\n> "Tidak." -> a', 3, "all of them need one"],
  ['[choices]\n> "Ya." -> pulang\n[label pulnag]', 2, 'no label "pulang"; did you mean "pulnag"?'],
  ["[label a]\n[label a]", 2, "stands above already"],
  ["[label]", 1, "the label needs a name"],
  ["[jump]", 1, "a label's name is missing"],
  ['[switch "Lapar" on]', 1, 'no switch "Lapar"'],
  ['[if "In Game" on]\nAlvin: Kak?', 1, "the [end if] of this is missing"],
  ['[if "In Game" on]\n[else]\n[else]\n[end if]', 3, "has an [else] above already"],
  ["[end if]", 1, "there is no [if] before this"],
  ['[if "In Game" on]\n[endif]', 2, 'no direction "endif"; did you mean "end if"?'],
  ['[if "In Game" on]\n[end]', 2, 'no direction "end"; did you mean "end if"?'],
  ["Alvin: Kak.\n[end]", 2, 'no direction "end"; did you mean "ending"?'],
  ["[unlock Hom]", 1, 'no gallery picture "Hom"; did you mean "Home"?'],
  ["[box on]\n[ending]", 2, "right below the last message"],
  ["Alvin: Kak.\n[ending]\n[box off]", 3, "nobody comes here"],
])("a mistake in a script stops the build and names its line: %j", (script, line, fault) => {
  expect(() => compile(script)).toThrow(`scene-5.txt:${line}: `);
  expect(() => compile(script)).toThrow(fault);
  expect(() => compile(script)).toThrow(`\n    ${script.split("\n")[line - 1]!.trim()}`);
});

test("the mistakes of a script are told together, each once, and not what only follows from them", () => {
  const script = `[iff "In Game" on]
Alvni: Kak?
[end if]
Alvni: Kak!
[menuu]
> "Ya." -> Scene 6
[menu]
> "Ya." -> Sceen 6
> Tidak.
[if "In Game" on]
[lable a]
[jump a]
Steven Halo.
[ending]
[endif]`;
  const places = [1, 2, 5, 8, 9, 11, 13, 15].map((line) => `scene-5.txt:${line}: .*\n    .*`);
  expect(() => compile(script)).toThrow(new RegExp(`^${places.join("\n")}$`));
});

test("blanks, tabs, notes and signs that nobody sees change nothing", () => {
  const plain = compile('[box on]\nAlvin: Kak?\n[choices]\n> "Ya." -> a\n[label a]');
  const careless =
    "\uFEFF[ box  on ]\t\r\n# Alvin: Kak!\r\n  Al\u00ADvin\u00A0:Kak?\u200B \r\n[choices]\r\n#\r\n>“Ya.”→a\r\n[label a ]\r\n\r\n";
  expect(JSON.stringify(compile(careless))).toBe(JSON.stringify(plain));
});

test.each(["\u00A0", "\u202F"])(
  "a text keeps blanks at which no line may break, a name has none: %j",
  (blank) => {
    const compileWithoutIds = (text: string) => JSON.stringify(compile(text)).replace(/"lcId":"\w+"/g, "");
    const script = 'Pak Gilbert: Rp 5.000.\n[choices]\n> "Rp 5.000!" -> bayar nanti\n[label bayar nanti]';
    const kept = compileWithoutIds(script).replaceAll("Rp ", "Rp\u00A0");
    expect(compileWithoutIds(script.replace(/\b \b/g, blank))).toBe(kept);
  },
);

test("both blocks of a condition stand one step deeper, what follows does not", () => {
  const script = '[if "In Game" off]\n[label a]\n[ else ]\n[label b]\n[end  if]\n[label c]';
  expect(compile(script).map(({ id, indent }) => [id, indent])).toEqual([
    ["gs.Condition", 0],
    ["gs.Label", 1],
    ["gs.ConditionElse", 0],
    ["gs.Label", 1],
    ["gs.Label", 0],
  ]);
});
