/*
 * Builds the records of the character expressions: the fixed entries first, then one for each
 * entry of `characters` that has a picture. `expression` makes the records that can show a
 * picture, while the folder record is written out directly.
 */
import { dataRecord, type GameDocument } from "../builders/document";
import { graphic } from "../builders/primitives";
import { characters } from "./characters";

const category = "characterExpressions";
/**
 * The folder record and the entry inside it must both use this uid, or the entry loses its folder.
 */
const aliyahsFolder = "D202F56F04B4F6465B9B41546AA29817E4B6";

/**
 * Without `picture` the `idle` list is empty, and without `folder` the record names no folder.
 * `order` counts within a folder, so "None" and "Normal" can both have 0. For the entries made
 * from `characters`, the uid is the character's own `expression` value.
 */
const expression = (
  name: string,
  order: number,
  uid: string,
  picture?: string,
  folder?: string,
): GameDocument =>
  dataRecord({
    uid,
    category,
    name,
    order,
    folder,
    data: {
      idle: picture ? [{ resource: graphic(picture) }] : [],
      talking: [],
      idleSpeed: 100,
      talkingSpeed: 100,
      idleTime: { start: 0, end: 0 },
    },
  });

/**
 * Pictures of the characters on the stage. A character without an expression uses the first entry, "None", which has no
 * picture. Keep this entry first.
 */
export const expressionDocuments: readonly GameDocument[] = [
  expression("None", 0, "BF7CB12110894142C299D341A545C910AA86"),
  dataRecord({
    uid: aliyahsFolder,
    category,
    name: "Aliyah",
    order: 1,
    isFolder: true,
    isRegistered: false,
    data: {},
  }),
  expression("Normal", 0, "D3A4DA2126E79145650932B39830D64ED5B5", "Aliyah", aliyahsFolder),
  expression("Steven", 2, "ABCAB50F37E0E84AF7588FF2F690FF15B895", "Steven Tavrune"),
  expression("Shinta", 3, "479844302D7218496678C6629439DAF98ADB", "Shinta Morvane"),
  expression("Keira", 4, "4D97A1827FB3A648E67820F4A48DD1078CA2", "Keira"),
  expression("Samuel", 5, "0E9E798A808097407B3A1AE2BAC6572DAA1B", "Samuel"),
  expression("Julius", 6, "2970C7E360655747ED3B5B5725E5CF6A7395", "Julius"),
  expression("Arvan", 7, "53CF33FF2633A5435349A9C7CD8A0EF1957B", "Arvan"),
  expression("Alvin", 8, "68B4A1AB33FB13498E6AA917B72E1FDB3834", "Alvin Tavrune"),
  expression("Sebastian", 9, "0D36BCF36813654C979AB26524106CAE7563", "Boss Warnet"),
  ...Object.entries(characters)
    .filter(([, { picture }]) => picture)
    .map(([name, { expression: uid, order, picture }]) => expression(name, order, uid, picture)),
];
