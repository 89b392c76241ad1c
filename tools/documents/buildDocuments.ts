import { mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import path from "node:path";
import type { GameDocument } from "../../game/builders/document";
import { documents } from "../../game/database/documents";
import { titleScreen } from "../../game/screens/titleScreen";
import { createStartScript } from "../../src/startScript";
import { addFirstBuildCommands } from "./addFirstBuildCommands";
import { buildPictureManifest } from "./buildPictureManifest";
import { contentHash } from "./contentHash";
import { findFaults } from "./findFaults";
import { fontSheetWithHashes } from "./fontSheet";
import { findRoadFaults } from "./roads/findRoadFaults";
import { storyDocuments } from "./storyDocuments";
import { createDocumentIndex, createResourceTable } from "./tables";

/** Creates all documents that the game reads at run time, and throws an error if they contain mistakes. */
function createAllDocuments() {
  const listed = [...documents, ...storyDocuments()];
  const errors = [...findFaults(listed), ...findRoadFaults(listed)];
  if (errors.length > 0) throw new Error(errors.join("\n"));
  return [createResourceTable(), createDocumentIndex(listed), ...addFirstBuildCommands(listed)];
}

type StoredDocument = ReturnType<typeof createAllDocuments>[number];

/** Whether a document is a scene of the story, or a menu other than the title screen. */
function isSceneAfterTitle({ items }: StoredDocument): boolean {
  return "name" in items && items.type === "vn.scene" && items.name !== titleScreen.name;
}

/** Number of characters that a phone's connection can load while the player looks at the title screen. */
const MAX_FIRST_SCENES_LENGTH = 400_000;

/** Returns the scenes that the player needs first after the title screen, up to `MAX_FIRST_SCENES_LENGTH`. */
function selectFirstScenes(all: readonly StoredDocument[]): StoredDocument[] {
  let length = 0;
  return all.filter((document) => {
    if (!isSceneAfterTitle(document)) return false;
    length += JSON.stringify(withoutTranslatorTexts(document)).length;
    return length <= MAX_FIRST_SCENES_LENGTH;
  });
}

const packDocuments = (documents: readonly StoredDocument[]) =>
  Object.fromEntries(documents.map((document) => [document.uid, withoutTranslatorTexts(document)]));

/** Removes the list of a scene's texts, which only translators need. The game reads the texts from the commands. */
function withoutTranslatorTexts<Document extends { items: object }>(document: Document): Document {
  const { localizableStrings: _, ...items } = document.items as Partial<GameDocument["items"]>;
  return items.type === "vn.scene" ? { ...document, items } : document;
}

/**
 * Compiles the game's documents into a folder, and deletes the files of earlier builds there. The folder contains one
 * file for each document, and three packs, because many small requests are slow on a phone:
 * - `start.js`: the build hash, the picture manifest, and all documents except the scenes after the title screen
 * - `scenes.json`: the first scenes after the title screen
 * - `smallPictures.json`: all small pictures
 *
 * Throws an error that lists the mistakes in the sources. The folder then stays unchanged.
 */
export function buildDocuments(outFolder: string): void {
  const all = createAllDocuments();
  const files = new Map(
    all.map((document) => [
      `${document.uid}.data`,
      `GS.dataCache['${document.uid}'] = ${JSON.stringify(document)}`,
    ]),
  );
  const { manifest, smallPictures } = buildPictureManifest();
  files.set("scenes.json", JSON.stringify(packDocuments(selectFirstScenes(all))));
  files.set("smallPictures.json", JSON.stringify(smallPictures));
  const start = {
    documents: packDocuments(all.filter((document) => !isSceneAfterTitle(document))),
    pictures: manifest,
  };
  const build = contentHash(JSON.stringify([start, ...files.values(), fontSheetWithHashes()]));
  files.set("start.js", createStartScript({ build, ...start }));

  mkdirSync(outFolder, { recursive: true });
  const oldNames = readdirSync(outFolder);
  for (const name of oldNames) {
    if (/^([0-9A-Z]+\.data|[a-z]+\.(js|json))$/i.test(name) && !files.has(name))
      rmSync(path.join(outFolder, name));
  }
  for (const [name, text] of files) {
    const file = path.join(outFolder, name);
    // Unchanged files are not written, so that programs that watch the folder do not react.
    if (!oldNames.includes(name) || readFileSync(file, "utf8") !== text) writeFileSync(file, text);
  }
}
