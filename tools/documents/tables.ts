import type { GameDocument } from "../../game/builders/document";
import { languageDocuments } from "../../game/database/languages";
import { pictures } from "../../game/names/pictures";
import { listProjectFiles } from "../projectFiles";
import { fonts } from "./fontSheet";

/** Sounds and films that the game names, also while no file stands behind them. */
const namesWithoutFile = [
  "Audio/Sounds/door_open_creaky",
  "Audio/Sounds/choice_confirm_01",
  "Movies/rain1-white.webmhd",
  "Movies/snow.webmhd",
];

/** Of a picture or model for the players of one language. It lies beside that for all others. */
const languageSuffix = new RegExp(
  `_(${languageDocuments.flatMap(({ items }) => items.code ?? []).join("|")})\\.(png|live2d)$`,
);

/**
 * Of what lies there besides web fonts and the pictures for all languages. A sound may have several files: Apple's
 * devices seek theirs, all others take the first, so .ogg goes before .mp3 and .m4a.
 */
function findExtensions(files: readonly string[]): Record<string, string | string[]> {
  const endings: Record<string, string | string[]> = {};
  for (const file of [...files].sort().reverse()) {
    const [, name = "", ending = ""] = /^(.+[^/])(\.\w+)$/.exec(file) ?? [];
    if (/^(Audio|Movies)\//.test(name)) endings[name] = [...(endings[name] ?? []), ending];
    else if (ending === ".fnt" || languageSuffix.test(file)) endings[name] = ending;
  }
  return endings;
}

/** Tells which file stands behind the name of a picture, font, sound or film. */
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

/** Lists all documents with what is known of each before its file has arrived. */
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
