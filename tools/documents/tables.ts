import { pictures } from "../../game/names/pictures";
import type { GameDocument } from "../../game/words/document";
import { fonts } from "./fontSheet";

/** Sounds and films that the game names but does not ship: no file stands behind them. */
const silent = [
  "Audio/Sounds/door_open_creaky",
  "Audio/Sounds/choice_confirm_01",
  "Movies/rain1-white.webmhd",
  "Movies/snow.webmhd",
];

/** Tells which file stands behind the name of a picture, font, sound or film. */
export const resourceTable = () => ({
  uid: "RESOURCES",
  items: {
    type: "resource_table",
    resources: Object.fromEntries<string | string[]>([
      ...Object.entries(pictures).flatMap(([folder, names]) =>
        names.map((name): [string, string] => [`Graphics/${folder}/${name}`, ".png"]),
      ),
      ...fonts.map((name): [string, string] => [`Graphics/Fonts/${name}`, ".woff"]),
      ...silent.map((name): [string, string[]] => [name, []]),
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
