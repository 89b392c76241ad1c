import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import path from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { buildDocuments } from "./buildDocuments";

let folder: string;
beforeEach(() => {
  folder = mkdtempSync(path.join(tmpdir(), "documents-"));
});
afterEach(() => rmSync(folder, { recursive: true }));

const read = (name: string) => readFileSync(path.join(folder, name), "utf8");

function readSingle(uid: string) {
  const [start, document] = read(`${uid}.data`).split(/ = (.*)/s);
  expect(start).toBe(`GS.dataCache['${uid}']`);
  return JSON.parse(document!);
}

test("the pack holds the same documents as the single files, and nothing else is left in the folder", () => {
  writeFileSync(path.join(folder, "OLD.data"), "");
  buildDocuments(folder);
  const pack: Record<string, { uid: string }> = JSON.parse(read("pack.json"));
  expect(readdirSync(folder).sort()).toEqual(
    [...Object.keys(pack).map((uid) => `${uid}.data`), "pack.json", "pictures.json"].sort(),
  );
  for (const [uid, document] of Object.entries(pack)) {
    expect(readSingle(uid)).toMatchObject(document);
    expect(document.uid).toBe(uid);
  }
});

test("the index lists everything but itself and the resources, the narrator before all other characters", () => {
  buildDocuments(folder);
  const pack = JSON.parse(read("pack.json"));
  const listed = Object.keys(pack.SUMMARIES.items);
  expect(["RESOURCES", "SUMMARIES", ...listed]).toEqual(Object.keys(pack));
  const characters = listed.filter((uid) => pack[uid].items.category === "characters");
  expect(pack[characters[0]!].items.name).toBe(" ");
});
