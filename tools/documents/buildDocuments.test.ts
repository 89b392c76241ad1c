import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import path from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { parseStartScript } from "../../src/startScript";
import { buildDocuments } from "./buildDocuments";
import { createResourceTable } from "./tables";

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

type Documents = Record<string, { uid: string; items: Record<string, unknown> }>;

const readPacks = (): Documents => ({
  ...parseStartScript(read("start.js")).documents,
  ...JSON.parse(read("scenes.json")),
});

const readSingles = (): Documents =>
  Object.fromEntries(
    readdirSync(folder)
      .filter((name) => name.endsWith(".data"))
      .map((name) => path.parse(name).name)
      .map((uid) => [uid, readSingle(uid)]),
  );

test("each document has a file, nothing else is left in the folder, and packs hold the same but for the end of a long story", () => {
  writeFileSync(path.join(folder, "OLD.data"), "");
  buildDocuments(folder);
  const [pack, singles] = [readPacks(), readSingles()];
  const others = readdirSync(folder).filter((name) => !name.endsWith(".data"));
  expect(others.sort()).toEqual(["scenes.json", "smallPictures.json", "start.js"]);
  for (const [uid, document] of Object.entries(singles)) expect(document.uid).toBe(uid);
  expect(singles).toMatchObject(pack);

  const inOrder = ["RESOURCES", "SUMMARIES", ...Object.keys(singles.SUMMARIES!.items)];
  const packed = inOrder.filter((uid) => uid in pack);
  expect(packed).toEqual(inOrder.slice(0, packed.length));
  const next = inOrder[packed.length];
  const { length } = read("scenes.json");
  expect(length).toBeLessThan(405_000);
  expect(length + (next ? read(`${next}.data`).length : 400_000)).toBeGreaterThan(400_000);
});

test("the index lists everything but itself and the resources, the narrator first", () => {
  buildDocuments(folder);
  const pack = readSingles();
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
  const { resources } = createResourceTable(files).items;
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
