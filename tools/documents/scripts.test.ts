/*
 * Tests how scripts are read and compiled. The first test puts one bad file beside a valid scene
 * in a temporary folder and expects `readScripts` to name the problem; the second passes scripts
 * directly to `storyDocuments` and checks the commands that change scenes.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import path from "node:path";
import { expect, onTestFinished, test } from "vitest";
import type { StorySceneName } from "../../game/names/scenes";
import { commandsOf } from "./findFaults";
import { readScripts } from "./scripts";
import { storyDocuments } from "./storyDocuments";

const written = "narrator: Pagi.";

// "Kios_Depan .txt" and kios-depan.txt both become "Kios Depan". UTF-16 text contains null
// characters, and the é of Latin-1 is invalid in UTF-8. PASAR.TXT is a valid name, so reading gets
// as far as the missing prologue.
test.each<[string, string | Buffer, string]>([
  ["pasar.md", written, "pasar.md: a scene must be a plain text file whose name ends with .txt"],
  ["pasar.txt.txt", written, "contains no other dot"],
  ["Kios_Depan .txt", written, 'already contains the scene "Kios Depan"'],
  ["pasar.txt", Buffer.from(written, "utf16le"), "pasar.txt: some letters cannot be read"],
  ["pasar.txt", Buffer.from("narrator: Café.", "latin1"), "pasar.txt: some letters cannot be read"],
  ["PASAR.TXT", written, "prologue.txt is missing"],
])("a file that is not a valid script causes an error: %s", (name, text, error) => {
  const folder = mkdtempSync(path.join(tmpdir(), "story-"));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  writeFileSync(path.join(folder, "kios-depan.txt"), written);
  mkdirSync(path.join(folder, ".editor"));
  // None of these may count as a script. Icon, for example, sorts before pasar.txt, so its missing
  // .txt would cause a different error first.
  for (const file of [".editor/settings.json", "._kios-depan.txt", "#kios-depan.txt#", "Thumbs.db", "Icon"])
    writeFileSync(path.join(folder, file), "");
  writeFileSync(path.join(folder, name), text);
  expect(() => readScripts(folder)).toThrow(error);
});

test("a change of scene erases the pictures and does not save the previous scene, except between the scenes that need them", () => {
  const scripts = {
    Prologue: '[menu]\n> "Sekolah" -> Scene 1\n[change Scene 5]',
    "Scene 1": "[call Another Time]\n[change Scene 5]",
    "Another Time": "Alvin: Oke.\n[return]",
    "Scene 5": "Alvin: Pagi.\n[ending]",
  };
  const documents = storyDocuments(
    Object.entries(scripts).map(([scene, text]) => ({ scene: scene as StorySceneName, file: "", text })),
  );
  // The pattern also matches `vn.ReturnToPreviousScene`, so such a command left in Another Time,
  // which Scene 1 calls, would be a third entry and fail the test.
  const sceneChanges = documents.flatMap(commandsOf).filter(({ id }) => /ChangeScene|Previous/.test(id));
  expect(sceneChanges.map(({ params }) => params)).toEqual(
    Array(2).fill(expect.objectContaining({ savePrevious: 0, erasePictures: 1 })),
  );
});
