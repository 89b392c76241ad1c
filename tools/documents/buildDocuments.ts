import { mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import path from "node:path";
import type { GameDocument } from "../../game/builders/document";
import { documents } from "../../game/database/documents";
import { titleScreen } from "../../game/screens/titleScreen";
import { createStartScript } from "../../src/startScript";
import { addFirstBuildCommands } from "./addFirstBuildCommands";
import { contentHash } from "./contentHash";
import { findFaults } from "./findFaults";
import { fontSheetWithHashes } from "./fontSheet";
import { listPictures } from "./listPictures";
import { findRoadFaults } from "./roads/findRoadFaults";
import { storyDocuments } from "./storyDocuments";
import { createDocumentIndex, createResourceTable } from "./tables";

/** Everything that the game reads at run time, in the order of the document index. */
function createAllDocuments() {
  const listed = [...documents, ...storyDocuments()];
  const faults = [...findFaults(listed), ...findRoadFaults(listed)];
  if (faults.length > 0) throw new Error(faults.join("\n"));
  return [createResourceTable(), createDocumentIndex(listed), ...addFirstBuildCommands(listed)];
}

type StoredDocument = ReturnType<typeof createAllDocuments>[number];

/** Every scene but the title. */
function isSceneAfterTitle({ items }: StoredDocument): boolean {
  return "name" in items && items.type === "vn.scene" && items.name !== titleScreen.name;
}

/** A phone's line brings so much while the player looks at the title. */
const MAX_FIRST_SCENES_LENGTH = 400_000;

/** Of the scenes that come later: as many, in the story's order, as the player soon needs. */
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

/** Without the list of a scene's texts, which only translators read: the game finds them in the commands. */
function withoutTranslatorTexts<Document extends { items: object }>(document: Document): Document {
  const { localizableStrings: _, ...items } = document.items as Partial<GameDocument["items"]>;
  return items.type === "vn.scene" ? { ...document, items } : document;
}

/**
 * Compiles the game's documents into a folder: a file for each, and packs, since a phone's line is slow at many small
 * requests. `start.js` brings all documents but the later scenes, what is known of every picture, and the mark of the
 * build; `scenes.json` has the first of these, `smallPictures.json` the small pictures. The same source gives the same
 * bytes.
 * Throws, naming the place, when the source has a fault; the folder then stays as it was. Files of earlier builds are
 * removed.
 */
export function buildDocuments(outFolder: string): void {
  const all = createAllDocuments();
  const files = new Map(
    all.map((document) => [
      `${document.uid}.data`,
      `GS.dataCache['${document.uid}'] = ${JSON.stringify(document)}`,
    ]),
  );
  const { manifest: known, smallPictures: small } = listPictures();
  files.set("scenes.json", JSON.stringify(packDocuments(selectFirstScenes(all))));
  files.set("smallPictures.json", JSON.stringify(small));
  const start = {
    documents: packDocuments(all.filter((document) => !isSceneAfterTitle(document))),
    pictures: known,
  };
  const build = contentHash(JSON.stringify([start, ...files.values(), fontSheetWithHashes()]));
  files.set("start.js", createStartScript({ build, ...start }));

  mkdirSync(outFolder, { recursive: true });
  const old = readdirSync(outFolder);
  for (const name of old) {
    if (/^([0-9A-Z]+\.data|[a-z]+\.(js|json))$/i.test(name) && !files.has(name))
      rmSync(path.join(outFolder, name));
  }
  for (const [name, text] of files) {
    const file = path.join(outFolder, name);
    // Untouched files do not wake whoever watches the folder.
    if (!old.includes(name) || readFileSync(file, "utf8") !== text) writeFileSync(file, text);
  }
}
