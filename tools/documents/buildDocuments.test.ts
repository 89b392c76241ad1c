/*
 * Runs the real build into a new temporary folder for each test that needs one, then reads the
 * written files back and compares the packs with the single documents. The helpers read `folder`
 * when they are called, so `buildDocuments` must run before them. The resource table is tested
 * without a build, from a list of file names.
 */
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

function readDocument(uid: string) {
  // The group captures everything behind the first " = ", including line breaks because of the `s`
  // flag, so the same characters inside a text do not split the JSON again.
  const [start, document] = read(`${uid}.data`).split(/ = (.*)/s);
  expect(start).toBe(`GS.dataCache['${uid}']`);
  return JSON.parse(document!);
}

type Documents = Record<string, { uid: string; items: Record<string, unknown> }>;

const readPacks = (): Documents => ({
  ...parseStartScript(read("start.js")).documents,
  ...JSON.parse(read("scenes.json")),
});

const readDocuments = (): Documents =>
  Object.fromEntries(
    readdirSync(folder)
      .filter((name) => name.endsWith(".data"))
      .map((name) => path.parse(name).name)
      .map((uid) => [uid, readDocument(uid)]),
  );

test("the build writes a file for each document, deletes old files, and packs the same documents up to a size limit", () => {
  // If the build left this empty file behind, `readDocuments` would fail on it, because it lacks
  // the expected start.
  writeFileSync(path.join(folder, "OLD.data"), "");
  buildDocuments(folder);
  const [packed, singles] = [readPacks(), readDocuments()];
  const others = readdirSync(folder).filter((name) => !name.endsWith(".data"));
  expect(others.sort()).toEqual(["scenes.json", "smallPictures.json", "start.js"]);
  for (const [uid, document] of Object.entries(singles)) expect(document.uid).toBe(uid);
  // The packed scenes lack their `localizableStrings`, so the single documents may contain more
  // than the packed ones.
  expect(singles).toMatchObject(packed);

  const inOrder = ["RESOURCES", "SUMMARIES", ...Object.keys(singles.SUMMARIES!.items)];
  const packedUids = inOrder.filter((uid) => uid in packed);
  // The packed documents must be an unbroken start of the list: no document may be skipped while a
  // later one is packed.
  expect(packedUids).toEqual(inOrder.slice(0, packedUids.length));
  const next = inOrder[packedUids.length];
  const { length } = read("scenes.json");
  // The build counts only the documents towards its limit of 400,000 characters. The uids and
  // punctuation around them need the extra room.
  expect(length).toBeLessThan(405_000);
  // The pack must not stop too early. With 390,000 characters, a next file of 15,000 passes and
  // one of 5,000 fails. If nothing was left out, the added 400,000 lets the check pass.
  expect(length + (next ? read(`${next}.data`).length : 400_000)).toBeGreaterThan(400_000);
});

test("the list of all documents omits only itself and the resource table, and the narrator is its first character", () => {
  buildDocuments(folder);
  const singles = readDocuments();
  const listed = Object.keys(singles.SUMMARIES!.items);
  expect(["RESOURCES", "SUMMARIES", ...listed].sort()).toEqual(Object.keys(singles).sort());
  const characters = listed.filter((uid) => singles[uid]!.items.category === "characters");
  expect(singles[characters[0]!]!.items.name).toBe(" ");
});

test("the resource table lists all formats of a sound or movie, bitmap fonts, and pictures for a single language", () => {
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
  // The order of the formats is fixed: ".ogg" comes first although the list of files names ".m4a"
  // first. The snow movie has no file here and still gets an entry, with an empty list.
  expect(resources).toMatchObject({
    "Audio/Sounds/bell": [".ogg", ".m4a"],
    "Audio/Sounds/door_open_creaky": [".wav"],
    "Graphics/Backgrounds/class_jp": ".png",
    "Graphics/Fonts/metal": ".fnt",
    "Movies/rain1-white.webmhd": [".webm"],
    "Movies/snow.webmhd": [],
  });
  // Cutting ".DS_Store" at its dot would leave this key.
  expect(resources).not.toHaveProperty(["Audio/Sounds/"]);
});
