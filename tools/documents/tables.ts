import type { GameDocument } from "../../game/builders/document";
import { languageDocuments } from "../../game/database/languages";
import { pictures } from "../../game/names/pictures";
import { contentFiles } from "../contentFiles";
import { fonts } from "./fontSheet";

/** Sounds and films that the game names, also while no file stands behind them. */
const silent = [
  "Audio/Sounds/door_open_creaky",
  "Audio/Sounds/choice_confirm_01",
  "Movies/rain1-white.webmhd",
  "Movies/snow.webmhd",
];

/** Of a picture or model for the players of one language. It lies beside that for all others. */
const languageEnding = new RegExp(
  `_(${languageDocuments.flatMap(({ items }) => items.code ?? []).join("|")})\\.(png|live2d)$`,
);

/**
 * Of what lies there besides web fonts and the pictures for all languages. A sound may have several files: Apple's
 * devices seek theirs, all others take the first, so .ogg goes before .mp3 and .m4a.
 */
function endingsIn(files: readonly string[]): Record<string, string | string[]> {
  const endings: Record<string, string | string[]> = {};
  for (const file of [...files].sort().reverse()) {
    const [, name = "", ending = ""] = /^(.+[^/])(\.\w+)$/.exec(file) ?? [];
    if (/^(Audio|Movies)\//.test(name)) endings[name] = [...(endings[name] ?? []), ending];
    else if (ending === ".fnt" || languageEnding.test(file)) endings[name] = ending;
  }
  return endings;
}

/** Tells which file stands behind the name of a picture, font, sound or film. */
export const resourceTable = (files = contentFiles("public/resources")) => ({
  uid: "RESOURCES",
  items: {
    type: "resource_table",
    resources: Object.fromEntries<string | string[]>([
      ...Object.entries(pictures).flatMap(([folder, names]) =>
        names.map((name): [string, string] => [`Graphics/${folder}/${name}`, ".png"]),
      ),
      ...fonts.map((name): [string, string] => [`Graphics/Fonts/${name}`, ".woff"]),
      ...silent.map((name): [string, string[]] => [name, []]),
      ...Object.entries(endingsIn(files)),
    ]),
  },
});

/** Lists all documents with what is known of each before its file has arrived. */
export const documentIndex = (documents: readonly GameDocument[]) => ({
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
