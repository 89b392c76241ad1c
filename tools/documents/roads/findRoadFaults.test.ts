/*
 * Checks `findRoadFaults` from its input to its returned messages, with small stories whose errors
 * are known in advance. The first test builds two screens by hand and expects no errors. The table
 * below it gives short scripts to `findErrors`, which turns them into documents, adds them to the
 * game's own documents and keeps the first line of each error. The table rows share the snippets
 * `deadEnd`, `end` and `menu`, so a change to one of these shifts line numbers or wording in many
 * expectations.
 */
import { expect, test } from "vitest";
import type { Steps } from "../../../game/builders/command";
import { sceneDocument } from "../../../game/builders/document";
import { jump, label, waitFrames } from "../../../game/builders/flow";
import { jumpButton, showImageMap } from "../../../game/builders/imageMaps";
import { changeScene, returnToPreviousScene } from "../../../game/builders/scenes";
import { documents } from "../../../game/database/documents";
import { type ScreenName, type StorySceneName, screenUids } from "../../../game/names/scenes";
import { storyDocuments } from "../storyDocuments";
import { findRoadFaults } from "./findRoadFaults";

/** Returns the errors for a story, without the quoted lines. `scripts` contains a script for each scene name. */
function findErrors(scripts: Record<string, string>): string[] {
  // The cast lets the table use plain strings as keys, so the compiler does not notice a
  // misspelled scene name. The file name is derived from the scene name, which is why expected
  // errors start with, for example, "Scene 2.txt:1:". Entries keep the order in which a table row
  // lists them. This matters for scenes that lead to each other: the error is expected at "Toko",
  // which is listed before "Pasar".
  const story = Object.entries(scripts).map(([scene, text]) => ({
    scene: scene as StorySceneName,
    file: `${scene}.txt`,
    text,
  }));
  // The game's documents are needed because routes start at the title screen, which the scripts do
  // not contain. Everything after the first line break of an error is cut off, so the table need
  // not repeat the quoted script line. `split` returns at least one element, so the `!` holds even
  // for a text without a line break.
  return findRoadFaults([...documents, ...storyDocuments(story)]).map((error) => error.split("\n")[0]!);
}

const deadEnd =
  "dead end: the story stops after this message; write [ending] directly below it, or [change …] to continue with another scene";
const end = "narrator: Tamat.\n[ending]";
const menu = '[menu]\n> "Satu." -> Scene 1\n> "Dua." -> Scene 2';

// The waiting loop shows no message, yet it must not count as an infinite loop, because the player
// can leave it with a button.
test("a menu may wait for its buttons in an endless loop and return to the previous scene", () => {
  // Both buttons can share one rectangle, because what follows a button is worked out from its
  // target label.
  const area = { x: 0, y: 0, width: 9, height: 9 };
  const pictures = { ground: "titlescreen_idle", hover: "titlescreen_hover" } as const;
  // Hides the script snippet `menu` inside this test. The labels "start" and "back" can be reached
  // only through the buttons: the jump above "start" leads back to "again", and the change of
  // scene above "back" does not continue below.
  const menu: Steps = [
    showImageMap(0, { pictures, buttons: [jumpButton(area, "start"), jumpButton(area, "back")] }),
    [label("again"), waitFrames(5), jump("again")],
    [label("start"), changeScene("Prologue")],
    [label("back"), returnToPreviousScene()],
  ];
  // The uid must come from `screenUids`, because `findRoadFaults` looks up its starting scene by
  // the uid of "Title Screen" there.
  const screen = (name: ScreenName, steps: Steps) =>
    sceneDocument({ uid: screenUids[name], name, parentId: "", chapterUid: "", order: 0, steps });
  // Gives the "start" button a scene that reaches an ending; otherwise that route would have
  // nowhere to finish.
  const prologue = storyDocuments([{ scene: "Prologue", file: "Prologue.txt", text: end }]);
  const screens = [screen("Title Screen", [changeScene("Load Menu")]), screen("Load Menu", menu)];
  // An empty result covers unreachable scenes too, since `findRoadFaults` returns those when it
  // has found no other errors.
  expect(findRoadFaults([...screens, ...prologue])).toEqual([]);
});

test.each<[string, Record<string, string>, string[]]>([
  ["an ending", { Prologue: end }, []],
  ["a dead end", { Prologue: "narrator: Halo." }, [`Prologue.txt:1: ${deadEnd}`]],
  [
    "a path that ends in an empty scene",
    { Prologue: "narrator: Halo.\n[change Drink Cola]", "Drink Cola": "" },
    ['Prologue.txt:2: dead end: the scene "Drink Cola" is empty; write its text, or lead to another scene'],
  ],
  [
    "a dead end after one row of a menu",
    { Prologue: `narrator: Halo.\n${menu}`, "Scene 1": end, "Scene 2": "narrator: Dua." },
    [`Scene 2.txt:1: ${deadEnd}`],
  ],
  [
    "a dead end after several rows of a menu",
    { Prologue: `narrator: Halo.\n${menu}`, "Scene 1": "narrator: Satu.", "Scene 2": "narrator: Dua." },
    [
      "Prologue.txt:2: dead end: several routes stop here; write [change …] below this line, or [ending] directly below the last message of each route",
    ],
  ],
  [
    "a dead end after the last message of a called scene, although its caller has more commands",
    {
      Prologue: "[join Alvin 100 -50]\n[call Scene 1]\n[exit Alvin]",
      "Scene 1": `narrator: Halo.\n${menu}`,
      "Scene 2": "narrator: Dua.\n[box off]",
    },
    [`Scene 2.txt:1: ${deadEnd}`],
  ],
  [
    "a scene whose only ending is inside a condition",
    { Prologue: menu, "Scene 1": end, "Scene 2": `narrator: Dua.\n[if "In Game" on]\n${end}\n[end if]` },
    [
      "Scene 2.txt:2: dead end: the story stops here; write [change …] below the matching [end if], or a last message and [ending]",
    ],
  ],
  [
    "a called scene after which only one of its callers continues",
    {
      Prologue: menu,
      "Scene 1": `[call Scene 5]\n${end}`,
      "Scene 2": "narrator: Dua.\n[call Scene 5]",
      "Scene 5": "narrator: Lima.",
    },
    [
      "Scene 2.txt:2: dead end: the story stops here; write [change …] below this line, or a last message and [ending]",
    ],
  ],
  [
    "a menu that is followed by an ending",
    { Prologue: `${menu}\n${end}`, "Scene 1": end, "Scene 2": "narrator: Dua." },
    [],
  ],
  [
    "a menu row that leads back to its own scene",
    {
      Prologue: `[call Scene 1]\n${end}`,
      "Scene 1": `narrator: Seribu.\n${menu}`,
      "Scene 2": "narrator: Dua.",
    },
    [],
  ],
  [
    "scenes that lead to each other",
    {
      Prologue: `${menu}\n${end}`,
      "Scene 1": menu,
      "Scene 2": `narrator: Dua.\n${menu.replace("Scene 2", '""')}`,
    },
    [],
  ],
  [
    "a condition that changes the scene in both blocks",
    {
      Prologue: 'narrator: Halo.\n[if "In Game" on]\n[change Scene 1]\n[else]\n[change Scene 2]\n[end if]',
      "Scene 1": end,
      "Scene 2": end,
    },
    [],
  ],
  [
    "unreachable lines after a jump",
    { Prologue: `[jump b]\nnarrator: Hilang.\nnarrator: Juga.\n[label b]\n${end}` },
    [
      "Prologue.txt:2: this line is unreachable; remove it, or write [label x] above it and lead to it from another line with [jump x]",
    ],
  ],
  [
    "unreachable lines after the call of a scene that never returns",
    {
      Prologue: `[call Scene 1]\nnarrator: Hilang.\nnarrator: Juga.`,
      "Scene 1": "narrator: Satu.\n[call Scene 2]\nnarrator: Hilang.",
      "Scene 2": end,
    },
    [
      'Scene 1.txt:3: this line is unreachable, because "Scene 2" is called above and never returns; remove this line, or remove [change …] or [ending] from "Scene 2"',
    ],
  ],
  [
    "an infinite loop without messages, and unreachable lines after it",
    {
      Prologue: "[call Scene 1]\nnarrator: Hilang.",
      "Scene 1": "narrator: Satu.\n[label a]\n[jump a]\nnarrator: Juga.",
    },
    [
      "Scene 1.txt:3: infinite loop: the story repeats without a message or a menu; write one of them directly above this line",
    ],
  ],
  [
    "infinite loops without messages that depend on switches",
    {
      Prologue: `[label a]
[if "In Game" on]
[if "Game Skip" off]
[call Scene 2]
[jump a]
[end if]
[end if]
[change Scene 1]`,
      // From the second round on, the switch skips the message, so the loop never waits for the player.
      "Scene 1": `[label a]
[if "In Game" off]
narrator: Satu.
[switch "In Game" on]
[end if]
[jump a]`,
      "Scene 2": "[background class]",
    },
    [
      'Prologue.txt:5: infinite loop while "In Game" is on and "Game Skip" is off: the story repeats without a message or a menu; write one of them directly above this line',
      'Scene 1.txt:6: infinite loop while "In Game" is on: the story repeats without a message or a menu; write one of them directly above this line',
    ],
  ],
  [
    "repeated commands without messages that still reach an ending",
    {
      Prologue: `[call Scene 1]
[call Scene 1]
[label a]
[if "In Game" on]
[switch "In Game" off]
[jump a]
[end if]
${end}`,
      "Scene 1": "[background class]",
    },
    [],
  ],
  [
    "a scene that calls itself without a message",
    { Prologue: `[call Scene 1]\n${end}`, "Scene 1": "[call Scene 1]" },
    [
      "Scene 1.txt:1: infinite loop: the story repeats without a message or a menu; write one of them directly above this line",
    ],
  ],
  [
    "an unreachable line after [return]",
    {
      Prologue: `[call Scene 1]\n${end}`,
      "Scene 1": 'narrator: Satu.\n[if "In Game" on]\n[return]\nnarrator: Hilang.\n[end if]\nnarrator: Dua.',
    },
    [
      "Scene 1.txt:4: this line is unreachable; remove it, or write [label x] above it and lead to it from another line with [jump x]",
    ],
  ],
  [
    "a [return] in a scene that was not called",
    { Prologue: "[change Scene 1]", "Scene 1": "narrator: Satu.\n[return]" },
    [
      "Scene 1.txt:2: [return] works only in a called scene, but this scene can also start without a call; write [change …] or [ending] instead",
    ],
  ],
  [
    "unreachable scenes that lead to each other",
    { Prologue: end, Toko: "[change Pasar]", Pasar: "[change Toko]", "Scene 6": "[change Kios]", Kios: end },
    [
      "Toko.txt:1: this scene is unreachable; lead to it from another scene with [change Toko] or an answer of a [menu], or add it to waitingScenes in game/names/scenes.ts",
    ],
  ],
  [
    "scenes after an unreachable menu",
    { Prologue: `${end}\n[label a]\n${menu}`, "Scene 1": end, "Scene 2": end },
    [
      "Prologue.txt:4: this line is unreachable; remove it, or write [label x] above it and lead to it from another line with [jump x]",
    ],
  ],
  [
    "characters that exit without being on the stage",
    {
      Prologue: "[join Alvin 100 -50]\n[call Scene 1]\n[exit Alvin]\n[change Scene 2]",
      "Scene 1": "[exit Alvin]\nnarrator: Satu.\n[join Steven 100 -50]",
      "Scene 2": `[exit Steven]\n${end}`,
    },
    [
      "Prologue.txt:3: this character is not on the stage; remove this line, or write [join …] above it",
      "Scene 2.txt:1: this character is not on the stage; remove this line, or write [join …] above it",
    ],
  ],
])("every path through the story is followed to its end: %s", (_, scripts, errors) => {
  // `toEqual` compares the whole list, so an additional, missing or reordered error fails the row.
  // Rows with two errors therefore depend on the order in which `findRoadFaults` joins the results
  // of its checks, and on the order within each check.
  expect(findErrors(scripts)).toEqual(errors);
});
