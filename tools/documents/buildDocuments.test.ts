import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import path from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { readStartScript } from "../../src/startScript";
import { buildDocuments } from "./buildDocuments";
import { resourceTable } from "./tables";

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

const readPacks = (): Record<string, { uid: string; items: Record<string, unknown> }> => ({
  ...readStartScript(read("start.js")).documents,
  ...JSON.parse(read("scenes.json")),
});

test("the packs hold the same documents as the single files, and nothing else is left in the folder", () => {
  writeFileSync(path.join(folder, "OLD.data"), "");
  buildDocuments(folder);
  const pack = readPacks();
  expect(readdirSync(folder).sort()).toEqual(
    [
      ...Object.keys(pack).map((uid) => `${uid}.data`),
      "scenes.json",
      "smallPictures.json",
      "start.js",
    ].sort(),
  );
  for (const [uid, document] of Object.entries(pack)) {
    expect(readSingle(uid)).toMatchObject(document);
    expect(document.uid).toBe(uid);
  }
});

test("the index lists everything but itself and the resources, the narrator first", () => {
  buildDocuments(folder);
  const pack = readPacks();
  const listed = Object.keys(pack.SUMMARIES!.items);
  expect(["RESOURCES", "SUMMARIES", ...listed].sort()).toEqual(Object.keys(pack).sort());
  const characters = listed.filter((uid) => pack[uid]!.items.category === "characters");
  expect(pack[characters[0]!]!.items.name).toBe(" ");
});

test("the table of files has all endings of a sound or film, and knows bitmap fonts and pictures for one language", () => {
  const files = [
    "Audio/Sounds/.DS_Store",
    "Audio/Sounds/bell.m4a",
    "Audio/Sounds/bell.ogg",
    "Audio/Sounds/door_open_creaky.wav",
    "Graphics/Backgrounds/class_jp.png",
    "Graphics/Fonts/metal.fnt",
    "Movies/rain1-white.webmhd.webm",
  ];
  const { resources } = resourceTable(files).items;
  expect(resources).toMatchObject({
    "Audio/Sounds/bell": [".ogg", ".m4a"],
    "Audio/Sounds/door_open_creaky": [".wav"],
    "Graphics/Backgrounds/class_jp": ".png",
    "Graphics/Fonts/metal": ".fnt",
    "Movies/rain1-white.webmhd": [".webm"],
    "Movies/snow.webmhd": [],
  });
  expect(resources).not.toHaveProperty(["Audio/Sounds/"]);
});
