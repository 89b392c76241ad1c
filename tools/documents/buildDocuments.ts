import { mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import path from "node:path";
import type { GameDocument } from "../../game/builders/document";
import { documents } from "../../game/database/documents";
import { titleScreen } from "../../game/screens/titleScreen";
import { writeStartScript } from "../../src/startScript";
import { findFaults } from "./findFaults";
import { tellFirstBuild } from "./firstBuild";
import { markedFontSheet } from "./fontSheet";
import { listPictures } from "./listPictures";
import { markOf } from "./markOf";
import { findRoadFaults } from "./roads/findRoadFaults";
import { storyDocuments } from "./storyDocuments";
import { documentIndex, resourceTable } from "./tables";

/** Everything that the game reads at run time, in the order of the document index. */
function allDocuments() {
  const listed = [...documents, ...storyDocuments()];
  const faults = [...findFaults(listed), ...findRoadFaults(listed)];
  if (faults.length > 0) throw new Error(faults.join("\n"));
  return [resourceTable(), documentIndex(listed), ...tellFirstBuild(listed)];
}

type Stored = ReturnType<typeof allDocuments>[number];

/** Every scene but the title. */
function isLaterScene({ items }: Stored): boolean {
  return "name" in items && items.type === "vn.scene" && items.name !== titleScreen.name;
}

/** A phone's line brings so much while the player looks at the title. */
const FIRST_SCENES_LENGTH = 400_000;

/** Of the scenes that come later: as many, in the story's order, as the player soon needs. */
function firstScenes(all: readonly Stored[]): Stored[] {
  let length = 0;
  return all.filter((document) => {
    if (!isLaterScene(document)) return false;
    length += JSON.stringify(forPlayers(document)).length;
    return length <= FIRST_SCENES_LENGTH;
  });
}

const pack = (documents: readonly Stored[]) =>
  Object.fromEntries(documents.map((document) => [document.uid, forPlayers(document)]));

/** Without the list of a scene's texts, which only translators read: the game finds them in the commands. */
function forPlayers<Document extends { items: object }>(document: Document): Document {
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
  const all = allDocuments();
  const files = new Map(
    all.map((document) => [
      `${document.uid}.data`,
      `GS.dataCache['${document.uid}'] = ${JSON.stringify(document)}`,
    ]),
  );
  const { known, small } = listPictures();
  files.set("scenes.json", JSON.stringify(pack(firstScenes(all))));
  files.set("smallPictures.json", JSON.stringify(small));
  const start = { documents: pack(all.filter((document) => !isLaterScene(document))), pictures: known };
  const build = markOf(JSON.stringify([start, ...files.values(), markedFontSheet()]));
  files.set("start.js", writeStartScript({ build, ...start }));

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
