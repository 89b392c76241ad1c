import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import path from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { readScripts } from "./scripts";

const written = "narrator: Pagi.";

test.each<[string, string | Buffer, string]>([
  ["pasar.md", written, "pasar.md: a script is a plain text file that ends with .txt"],
  ["pasar.txt.txt", written, "no other dot in its name"],
  ["Kios_Depan .txt", written, "has the same name, and a scene needs one of its own"],
  ["pasar.txt", Buffer.from(written, "utf16le"), "pasar.txt: letters cannot be read"],
  ["pasar.txt", Buffer.from("narrator: Café.", "latin1"), "pasar.txt: letters cannot be read"],
  ["PASAR.TXT", written, "prologue.txt is gone"],
])("a file that is no script is told: %s", (name, text, fault) => {
  const folder = mkdtempSync(path.join(tmpdir(), "story-"));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  writeFileSync(path.join(folder, "kios-depan.txt"), written);
  mkdirSync(path.join(folder, ".editor"));
  writeFileSync(path.join(folder, ".editor/settings.json"), "");
  writeFileSync(path.join(folder, name), text);
  expect(() => readScripts(folder)).toThrow(fault);
});
