import type { GameDocument } from "../../game/builders/document";
import { languageDocuments } from "../../game/database/languages";
import { pictures } from "../../game/names/pictures";
import { listProjectFiles } from "../projectFiles";
import { fonts } from "./fontSheet";

/** Sounds and movies whose files do not exist yet, so the game must not request them. */
const namesWithoutFile = [
  "Audio/Sounds/door_open_creaky",
  "Audio/Sounds/choice_confirm_01",
  "Movies/rain1-white.webmhd",
  "Movies/snow.webmhd",
];

/** Matches the end of a translated picture's file name, as in `class_jp.png`. */
const languageSuffix = new RegExp(
  `_(${languageDocuments.flatMap(({ items }) => items.code ?? []).join("|")})\\.(png|live2d)$`,
);

/**
 * Returns the file extensions of sounds, movies, bitmap fonts and translated pictures, by path without extension. A
 * sound can have several formats: Apple's browsers choose one, and most others use the first in the list. The reverse
 * alphabetical order lists `.ogg` before `.mp3` and `.m4a`.
 */
function findExtensions(files: readonly string[]): Record<string, string | string[]> {
  const extensions: Record<string, string | string[]> = {};
  for (const file of [...files].sort().reverse()) {
    const [, name = "", extension = ""] = /^(.+[^/])(\.\w+)$/.exec(file) ?? [];
    if (/^(Audio|Movies)\//.test(name)) extensions[name] = [...(extensions[name] ?? []), extension];
    else if (extension === ".fnt" || languageSuffix.test(file)) extensions[name] = extension;
  }
  return extensions;
}

/** Creates the document that contains the file extensions of pictures, fonts, sounds and movies. */
export const createResourceTable = (files = listProjectFiles("public/resources")) => ({
  uid: "RESOURCES",
  items: {
    type: "resource_table",
    resources: Object.fromEntries<string | string[]>([
      ...Object.entries(pictures).flatMap(([folder, names]) =>
        names.map((name): [string, string] => [`Graphics/${folder}/${name}`, ".png"]),
      ),
      ...fonts.map((name): [string, string] => [`Graphics/Fonts/${name}`, ".woff"]),
      ...namesWithoutFile.map((name): [string, string[]] => [name, []]),
      ...Object.entries(findExtensions(files)),
    ]),
  },
});

/** Creates the list of all documents, with the fields that the game needs before it loads a document. */
export const createDocumentIndex = (documents: readonly GameDocument[]) => ({
  uid: "SUMMARIES",
  items: Object.fromEntries(
    documents.map(({ uid, items, summary }) => [
      uid,
      {
        items: Object.fromEntries(
          summary.filter((field) => field in items).map((field) => [field, items[field]]),
        ),
      },
    ]),
  ),
});
