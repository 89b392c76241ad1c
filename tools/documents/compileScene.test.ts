/*
 * Runs short scripts through `compileScene` and checks what a writer gets: an error that leads to
 * the mistake, or the right commands. The first two tests expect failures and look at the line
 * number, the explanation, the quoted line, and which mistakes are left out. The others flatten
 * the compiled steps to one list and compare its ids, its indents or its JSON text. The tests
 * share nothing but the scene names and the `compile` helper, so their order does not matter.
 */
import { expect, test } from "vitest";
import { flatten } from "../../game/builders/command";
import type { StorySceneName } from "../../game/names/scenes";
import { compileScene } from "./compileScene";

/**
 * The targets that scripts may name, and the candidates for suggestions. "Sceen 6" differs from
 * "Scene 6" in two letters and from "Scene 5" in three, so the error suggests "Scene 6".
 */
const scenes: StorySceneName[] = ["Scene 5", "Scene 6"];
const compile = (text: string) =>
  flatten(compileScene({ scene: "Scene 5", text, file: "scene-5.txt" }, scenes));

// Each row holds a script, the number of the line to blame, counted from 1, and a part of the
// error. Some rows sit exactly on a limit. An area 335 wide leaves 335 - 2 * 23 = 289 pixels for
// the answer, one too few for 290. The answer at y 250 may touch the one that ends there, but the
// answer at y 299 overlaps it, because it reaches to 300. Six "\\n" make 7 lines, since the empty
// text after the last one counts as a line too.
test.each([
  ["[background rumah3]", 1, 'no background "rumah3"; did you mean "rumah2"?'],
  ['[background "Rumah2.png"]', 1, 'did you mean "rumah2"?'],
  ["[background]", 1, "the name of the background is missing"],
  ["background rumah2", 1, "write this line in square brackets: [background …]"],
  ["\n[choice]", 2, 'no command "choice"; did you mean "choices"?'],
  ["[box onn]", 1, "must end with on] or off]"],
  ["[box on] Alvin: Kak?", 1, "write other text in a new line"],
  ["[clear all]", 1, '"all" is not allowed here'],
  ["Alvin: Kak?\nAlvni: Kak!", 2, 'no character "Alvni"; did you mean "Alvin"?'],
  ["Malam itu hujan.", 1, "a message needs a speaker"],
  ["-- Malam itu hujan.", 1, "write # at the beginning of a note"],
  ["Malam itu: hujan.", 1, "a message without a speaker begins with narrator:"],
  ["Alvin: Kak? 🙏", 1, 'cannot show "🙏"'],
  [`Alvin: ${"Satu baris.\\n".repeat(6)}`, 1, "has 7 lines"],
  [`Alvin: ${"A".repeat(80)}!`, 1, "is too long for one line of the message box"],
  ["[join Alvni 1 2]", 1, 'no character "Alvni"'],
  ["[join Alvin]", 1, "[join] needs a name and a position"],
  ["[join Alvin 900 -50]", 1, "outside the screen; for the middle, write [join Alvin 100 -120]"],
  ["[join Pak Gilbert 1 2]", 1, '"Pak Gilbert" has no picture'],
  ["[change Scene 66]", 1, 'no scene "Scene 66"; did you mean "Scene 6"?'],
  ['> "Ya." -> Scene 6', 1, "an answer must be directly below [menu]"],
  ['[menu]\n> "Ya." -> Sceen 6', 2, 'no scene "Sceen 6"; did you mean "Scene 6"?'],
  ['[menu]\n> "Ya." Scene 6', 2, "an answer looks like this"],
  ['[menu]\n> "Ya." -> Scene 6\n"Tidak." -> Scene 5', 3, "an answer looks like this"],
  ["[menu]\nAlvin: Kak?", 2, "the answers must be directly below [menu]"],
  [`[menu]\n${'> "Ya." -> Scene 6\n'.repeat(4)}`, 5, "at most 3 answers"],
  [`[menu]\n> "${"Ya, Kak. ".repeat(12)}" -> Scene 6`, 2, "the answer is too long"],
  [
    '[choices]\n> "Kita butuh uangnya, Ma." -> a @ 0 0 335 50',
    2,
    "it needs 290 pixels, but there are only 289",
  ],
  ['[choices]\n> "Ya." -> ""', 2, 'only an answer of a [menu] can have the target ""'],
  ['[choices]\n> "Ya,\\nKak." -> a', 2, "must be a single line"],
  ['[choices]\n> "Ya." -> a @ 306, 388, 608, 50', 2, "write four numbers after @"],
  ['[choices]\n> "Ya." -> a @ 300 200 600 20', 2, "it must be at least 36"],
  ['[choices]\n> "Ya." -> a @ 900 200 600 50', 2, "on the screen, which is 1280 wide and 720 high"],
  [
    '[choices]\n> "Ya." -> a @ 300 200 600 50\n> "Tidak." -> a @ 300 250 600 50\n> "Nanti." -> a @ 400 299 600 50',
    4,
    'overlaps the answer "Tidak."',
  ],
  [
    '[choices]\n> "Ya." -> a @ 300 200 600 50\n> "Tidak." -> a',
    3,
    "for all of these answers, or for none of them",
  ],
  ['[choices]\n> "Ya." -> pulang\n[label pulnag]', 2, 'no label "pulang"; did you mean "pulnag"?'],
  ["[label a]\n[label a]", 2, "there is already a [label a] above"],
  ["[label]", 1, "[label] needs a name"],
  ["[jump]", 1, "[jump] needs the name of a label, as in [jump pulang]"],
  ['[switch "Lapar" on]', 1, 'no switch "Lapar"'],
  ['[if "In Game" on]\nAlvin: Kak?', 1, "this condition needs an [end if]"],
  ['[if "In Game" on]\n[else]\n[else]\n[end if]', 3, "already has an [else] above"],
  ["[end if]", 1, "no [if …] above belongs to this line"],
  ['[if "In Game" on]\n[endif]', 2, 'no command "endif"; did you mean "end if"?'],
  ['[if "In Game" on]\n[end]', 2, 'no command "end"; did you mean "end if"?'],
  ["Alvin: Kak.\n[end]", 2, 'no command "end"; did you mean "ending"?'],
  ["[unlock Hom]", 1, 'no gallery picture "Hom"; did you mean "Home"?'],
  ["[box on]\n[ending]", 2, "[ending] must be directly below a message"],
  ["Alvin: Kak.\n[ending]\n[box off]", 3, "this line is unreachable"],
])("a mistake in a script stops the build with an error that names its line: %j", (script, line, error) => {
  expect(() => compile(script)).toThrow(`scene-5.txt:${line}: `);
  expect(() => compile(script)).toThrow(error);
  // Below its message, an error quotes the faulty line, trimmed and indented by four spaces.
  // `line` counts from 1, but the array from 0.
  expect(() => compile(script)).toThrow(`\n    ${script.split("\n")[line - 1]!.trim()}`);
});

test("a single error lists each mistake of a script once, and omits mistakes that only follow from others", () => {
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
  // An error takes two lines: place and message, then the quoted line. As `.` does not match a
  // line break and the pattern is anchored at both ends, one additional error makes the test fail.
  const errors = [1, 2, 5, 8, 9, 11, 13, 15].map((line) => `scene-5.txt:${line}: .*\n    .*`);
  expect(() => compile(script)).toThrow(new RegExp(`^${errors.join("\n")}$`));
});

test("spaces, tabs, notes and invisible characters do not change the compiled commands", () => {
  const plain = compile('[box on]\nAlvin: Kak?\n[choices]\n> "Ya." -> a\n[label a]');
  // Contains a byte order mark, Windows line ends, a soft hyphen within a name, a zero-width
  // space, curly quotes, an arrow character and a note between [choices] and its answer.
  const careless =
    "\uFEFF[ box  on ]\t\r\n# Alvin: Kak!\r\n  Al\u00ADvin\u00A0:Kak?\u200B \r\n[choices]\r\n#\r\n>“Ya.”→a\r\n[label a ]\r\n\r\n";
  expect(JSON.stringify(compile(careless))).toBe(JSON.stringify(plain));
});

// A condition or a label between message and choices does not prevent the clearing, but another
// command such as [box off] does.
test.each([
  ["Scene 5", "Alvin: Kak?", "gs.ClearMessage"],
  ["Scene 5", '[if "In Game" on]\nAlvin: Kak?\n[end if]', "gs.ClearMessage"],
  ["Scene 5", "Alvin: Kak?\n[label b]", "gs.ClearMessage"],
  ["Scene 5", "Alvin: Kak?\n[box off]", "gs.CallCommonEvent"],
  ["Scene 1", "Steven: …", "gs.ShowMessage"],
] as const)(
  "a message directly above [choices] is cleared, except on the first school day: %s, %j",
  (scene, message, previous) => {
    const text = `${message}\n[choices]\n> "Ya." -> a\n[label a]`;
    // Calls `compileScene` directly, because `compile` always uses "Scene 5". "Scene 1" can be
    // missing in `scenes`, which lists only the targets.
    const ids = flatten(compileScene({ scene, text, file: "scene.txt" }, scenes)).map(({ id }) => id);
    expect(ids[ids.indexOf("vn.Choice") - 1]).toBe(previous);
  },
);

test.each(["\u00A0", "\u202F"])(
  "a non-breaking space is kept in a text, but becomes a normal space in a name: %j",
  (space) => {
    // Removes the `lcId` values, so that a difference in them does not count.
    const compileWithoutIds = (text: string) => JSON.stringify(compile(text)).replace(/"lcId":"\w+"/g, "");
    const script = 'Pak Gilbert: Rp 5.000.\n[choices]\n> "Rp 5.000!" -> bayar nanti\n[label bayar nanti]';
    const kept = compileWithoutIds(script).replaceAll("Rp ", "Rp\u00A0");
    expect(compileWithoutIds(script.replace(/\b \b/g, space))).toBe(kept);
  },
);

test("the commands in both blocks of a condition are indented, and the commands after it are not", () => {
  const script = '[if "In Game" off]\n[label a]\n[ else ]\n[label b]\n[end  if]\n[label c]';
  // Six lines give five commands, because [end if] only closes the block.
  expect(compile(script).map(({ id, indent }) => [id, indent])).toEqual([
    ["gs.Condition", 0],
    ["gs.Label", 1],
    ["gs.ConditionElse", 0],
    ["gs.Label", 1],
    ["gs.Label", 0],
  ]);
});
