/*
 * Feeds short scripts and the game's own documents to `findOpenEnds`, and compares the reported
 * faults with exact lists. Each expected fault starts with a script's file name and line number,
 * so moving a line in a script changes the result.
 */
import { expect, test } from "vitest";
import { documents } from "../../game/database/documents";
import { findOpenEnds } from "./findOpenEnds";
import { storyDocuments } from "./storyDocuments";

/** Plays scripts by the names of their scenes; the title leads to the first. */
function faultsOf(scripts: Partial<Record<"Prologue" | "Scene 1" | "Scene 2", string>>): string[] {
  const story = Object.entries(scripts).map(([scene, text]) => ({
    scene: scene as keyof typeof scripts,
    file: `${scene}.txt`,
    text,
  }));
  return findOpenEnds([...documents, ...storyDocuments(story)]).map((fault) => fault.split("\n")[0]!);
}

const stops = "a road stops behind this line; [ending] belongs below it, or a way on";

test("a road that just stops is found, however it comes to its end", () => {
  const menu = '[menu]\n> "Satu." -> Scene 1\n> "Dua." -> Scene 2';
  expect(faultsOf({ Prologue: "narrator: Halo.\n[ending]" })).toEqual([]);
  expect(faultsOf({ Prologue: "narrator: Halo." })).toEqual([`Prologue.txt:1: ${stops}`]);
  expect(faultsOf({ Prologue: "narrator: Halo.\n[change Scene 1]", "Scene 1": "" })).toEqual([
    "Prologue.txt:1: behind this line the road leads into a scene without a word",
  ]);
  const branches = { "Scene 1": "narrator: Satu.\n[ending]", "Scene 2": "narrator: Dua." };
  expect(faultsOf({ Prologue: `narrator: Halo.\n${menu}`, ...branches })).toEqual([
    `Scene 2.txt:1: ${stops}`,
  ]);
  // With lines below the menu, Scene 2 comes back to them when it runs out, so its missing
  // [ending] is no fault here.
  expect(faultsOf({ Prologue: `narrator: Halo.\n${menu}\nnarrator: Tamat.\n[ending]`, ...branches })).toEqual(
    [],
  );
});

test("a line that no road comes to is found, unless its whole scene is still to be joined", () => {
  const script = "[jump b]\nnarrator: Hilang.\n[label b]\nnarrator: Halo.\n[ending]";
  expect(faultsOf({ Prologue: script, "Scene 1": "narrator: Nanti." })).toEqual([
    "Prologue.txt:2: no road comes to this line",
  ]);
});
