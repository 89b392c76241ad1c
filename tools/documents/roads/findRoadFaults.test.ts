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

/** Plays scripts by the names of their scenes; the title leads to the prologue. */
function faultsOf(scripts: Record<string, string>): string[] {
  const story = Object.entries(scripts).map(([scene, text]) => ({
    scene: scene as StorySceneName,
    file: `${scene}.txt`,
    text,
  }));
  return findRoadFaults([...documents, ...storyDocuments(story)]).map((fault) => fault.split("\n")[0]!);
}

const stops = "a road stops here; [ending] belongs below its last message, or a way on";
const end = "narrator: Tamat.\n[ending]";
const menu = '[menu]\n> "Satu." -> Scene 1\n> "Dua." -> Scene 2';

test("menus may end with a way back, and their buttons lead on at any time", () => {
  const area = { x: 0, y: 0, width: 9, height: 9 };
  const looks = { ground: "titlescreen_idle", hover: "titlescreen_hover" } as const;
  const menu: Steps = [
    showImageMap(0, { pictures: looks, buttons: [jumpButton(area, "start"), jumpButton(area, "back")] }),
    [label("again"), waitFrames(5), jump("again")],
    [label("start"), changeScene("Prologue")],
    [label("back"), returnToPreviousScene()],
  ];
  const screen = (name: ScreenName, steps: Steps) =>
    sceneDocument({ uid: screenUids[name], name, parentId: "", chapterUid: "", order: 0, steps });
  const prologue = storyDocuments([{ scene: "Prologue", file: "Prologue.txt", text: end }]);
  const screens = [screen("Title Screen", [changeScene("Load Menu")]), screen("Load Menu", menu)];
  expect(findRoadFaults([...screens, ...prologue])).toEqual([]);
});

test.each<[string, Record<string, string>, string[]]>([
  ["an end that says so", { Prologue: end }, []],
  ["a road that just stops", { Prologue: "narrator: Halo." }, [`Prologue.txt:1: ${stops}`]],
  [
    "an empty scene at the end",
    { Prologue: "narrator: Halo.\n[change Drink Cola]", "Drink Cola": "" },
    ['Prologue.txt:2: a road leads to "Drink Cola", in which nothing is written'],
  ],
  [
    "one row of a menu that stops",
    { Prologue: `narrator: Halo.\n${menu}`, "Scene 1": end, "Scene 2": "narrator: Dua." },
    [`Scene 2.txt:1: ${stops}`],
  ],
  [
    "rows that stop at the same place",
    { Prologue: `narrator: Halo.\n${menu}`, "Scene 1": "narrator: Satu.", "Scene 2": "narrator: Dua." },
    [
      "Prologue.txt:2: roads meet here and stop; a way on belongs below this, or [ending] below the last message of each",
    ],
  ],
  [
    "a message that a called scene ends with, before directions in the scene that called it",
    {
      Prologue: "[join Alvin 100 -50]\n[call Scene 1]\n[exit Alvin]",
      "Scene 1": `narrator: Halo.\n${menu}`,
      "Scene 2": "narrator: Dua.\n[box off]",
    },
    [`Scene 2.txt:1: ${stops}`],
  ],
  [
    "a condition that holds the only end, in a scene that a menu plays",
    { Prologue: menu, "Scene 1": end, "Scene 2": `narrator: Dua.\n[if "In Game" on]\n${end}\n[end if]` },
    [
      "Scene 2.txt:2: a road stops here; a way on belongs below the [end if] of this, or a last message and [ending]",
    ],
  ],
  [
    "a scene behind which only one of its callers goes on",
    {
      Prologue: menu,
      "Scene 1": `[call Scene 5]\n${end}`,
      "Scene 2": "narrator: Dua.\n[call Scene 5]",
      "Scene 5": "narrator: Lima.",
    },
    ["Scene 2.txt:2: a road stops here; a way on belongs below this, or a last message and [ending]"],
  ],
  ["a menu that goes on", { Prologue: `${menu}\n${end}`, "Scene 1": end, "Scene 2": "narrator: Dua." }, []],
  [
    "a row that leads back to its own scene",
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
    "a condition that leaves both ways",
    {
      Prologue: 'narrator: Halo.\n[if "In Game" on]\n[change Scene 1]\n[else]\n[change Scene 2]\n[end if]',
      "Scene 1": end,
      "Scene 2": end,
    },
    [],
  ],
  [
    "lines behind a jump",
    { Prologue: `[jump b]\nnarrator: Hilang.\nnarrator: Juga.\n[label b]\n${end}` },
    ["Prologue.txt:2: no road comes to this line"],
  ],
  [
    "lines behind a scene that never comes back",
    {
      Prologue: `[call Scene 1]\nnarrator: Hilang.\nnarrator: Juga.`,
      "Scene 1": "narrator: Satu.\n[call Scene 2]\nnarrator: Hilang.",
      "Scene 2": end,
    },
    ['Scene 1.txt:3: no road comes to this line: "Scene 2", played above it, never comes back'],
  ],
  [
    "a circle without a word, and what lies behind it",
    {
      Prologue: "[call Scene 1]\nnarrator: Hilang.",
      "Scene 1": "narrator: Satu.\n[label a]\n[jump a]\nnarrator: Juga.",
    },
    ["Scene 1.txt:3: this leads round in a circle without a word; a message or a menu belongs on the way"],
  ],
  [
    "circles without a word that hang on switches",
    {
      Prologue: `[label a]
[if "In Game" on]
[if "Game Skip" off]
[call Scene 2]
[jump a]
[end if]
[end if]
[change Scene 1]`,
      // Once both have been told, nothing is left to say.
      "Scene 1": `[label a]
[if "In Game" off]
narrator: Satu.
[switch "In Game" on]
[end if]
[jump a]`,
      "Scene 2": "[background class]",
    },
    [
      'Prologue.txt:5: while "In Game" is on and "Game Skip" is off, this leads round in a circle without a word; a message or a menu belongs on the way',
      'Scene 1.txt:6: while "In Game" is on, this leads round in a circle without a word; a message or a menu belongs on the way',
    ],
  ],
  [
    "wordless ways that end, though lines come again",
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
    "a scene that calls itself without a word",
    { Prologue: `[call Scene 1]\n${end}`, "Scene 1": "[call Scene 1]" },
    ["Scene 1.txt:1: this leads round in a circle without a word; a message or a menu belongs on the way"],
  ],
  [
    "a scene that is left before its last line",
    {
      Prologue: `[call Scene 1]\n${end}`,
      "Scene 1": 'narrator: Satu.\n[if "In Game" on]\n[return]\nnarrator: Hilang.\n[end if]\nnarrator: Dua.',
    },
    ["Scene 1.txt:4: no road comes to this line"],
  ],
  [
    "a way back that nobody waits at",
    { Prologue: "[change Scene 1]", "Scene 1": "narrator: Satu.\n[return]" },
    ["Scene 1.txt:2: a road comes here by [change], so no scene waits to be returned to"],
  ],
  [
    "scenes that nothing leads to, though they lead to each other",
    { Prologue: end, Toko: "[change Pasar]", Pasar: "[change Toko]", "Scene 6": "[change Kios]", Kios: end },
    [
      "Toko.txt:1: no road leads to this scene; the row of a menu does, or [change Toko]; if it is to wait, game/names/scenes.ts lists it",
    ],
  ],
  [
    "scenes behind a menu that no road comes to",
    { Prologue: `${end}\n[label a]\n${menu}`, "Scene 1": end, "Scene 2": end },
    ["Prologue.txt:4: no road comes to this line"],
  ],
  [
    "figures that leave the stage",
    {
      Prologue: "[join Alvin 100 -50]\n[call Scene 1]\n[exit Alvin]\n[change Scene 2]",
      "Scene 1": "[exit Alvin]\nnarrator: Satu.\n[join Steven 100 -50]",
      "Scene 2": `[exit Steven]\n${end}`,
    },
    [
      "Prologue.txt:3: nobody of that name is on stage here",
      "Scene 2.txt:1: nobody of that name is on stage here",
    ],
  ],
])("every road is followed to its end: %s", (_, scripts, faults) => {
  expect(faultsOf(scripts)).toEqual(faults);
});
