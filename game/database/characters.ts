import { dataRecord, type GameDocument } from "../builders/document";
import { localizable, white } from "../builders/primitives";
import { uidFromName } from "../names/uids";

interface Character {
  /**
   * Name of a file in public/resources/Graphics/Characters, without its extension. Speakers with neither a `picture`
   * nor an `expression` cannot appear on the stage.
   */
  readonly picture?: string;
  /** Uid of the character's first expression. If omitted, the expression is created from `picture`. */
  readonly expression?: string;
  /** If omitted, the uid is a hash of the character's name. */
  readonly uid?: string;
  /** Position in the list of characters. */
  readonly order?: number;
  /** Name on the name plate, if it differs from the name in the story scripts. */
  readonly shownAs?: string;
  /** Names of the character's number variables. Their initial value is 0. */
  readonly numbers?: readonly string[];
}

const noExpression = "BF7CB12110894142C299D341A545C910AA86";

/**
 * All characters and speakers, by their names in the story scripts. The narrator must be the first. Add new characters
 * at the end, as in `Rini: { picture: "Rini" },`.
 */
const cast = {
  narrator: { uid: "BA77A09EK7F14A4C2BSA11BE8CC099F00810", order: 0, expression: noExpression, shownAs: " " },
  "Arvan, Julius, Steven": {
    uid: "55E4E24B65B3D24E732949930C50F6467A5F",
    order: 1,
    expression: noExpression,
  },
  "Seluruh Kelas": { uid: "DCBA416D4312C947CB3A46079CAD7D6DD0A0", order: 1, expression: noExpression },
  // Cannot appear on the stage, because his expression does not exist.
  "Pak Gilbert": {
    uid: "31E514B338C68744ED180FD3C75E0DA35FE6",
    order: 2,
    expression: "893ACDDE15A39047A03A98E214F73616B8A7",
    numbers: ["MoralPoint"],
  },
  Aliyah: {
    uid: "DDE3AB228F4B674B733859F7421416540EB7",
    order: 3,
    expression: "D3A4DA2126E79145650932B39830D64ED5B5",
  },
  Steven: {
    uid: "4934653409955547D72B6067BAF73ED679F5",
    order: 4,
    expression: "ABCAB50F37E0E84AF7588FF2F690FF15B895",
    numbers: ["Rep boss", "rep mak", "rep teman"],
  },
  Alvin: {
    uid: "C6E5E96738A2A346DF4A3C6565FBCE5D2839",
    order: 5,
    expression: "68B4A1AB33FB13498E6AA917B72E1FDB3834",
  },
  Arvan: {
    uid: "9906D7102B31A946624989249F41BA986880",
    order: 6,
    expression: "53CF33FF2633A5435349A9C7CD8A0EF1957B",
  },
  Keira: {
    uid: "EA1AEA9A8729D64F4748CB86F1498F49383E",
    order: 7,
    expression: "4D97A1827FB3A648E67820F4A48DD1078CA2",
  },
  Julius: {
    uid: "655FFB2788235442C38BF415315E43BC76B5",
    order: 8,
    expression: "2970C7E360655747ED3B5B5725E5CF6A7395",
  },
  Samuel: {
    uid: "99FEED074D6EA247104BBB717129837827D4",
    order: 9,
    expression: "0E9E798A808097407B3A1AE2BAC6572DAA1B",
  },
  Shinta: {
    uid: "9EE12A561C6CE2486B9AE7F2E1B1A991340D",
    order: 10,
    expression: "479844302D7218496678C6629439DAF98ADB",
  },
  Sebastian: {
    uid: "8241E7396CA36843495B36798F73C975C17F",
    order: 11,
    expression: "0D36BCF36813654C979AB26524106CAE7563",
  },
  "Guru Bahasa Indonesia": {
    uid: "35D87D61820A584A7F69BE6135D53235A9DE",
    order: 12,
    expression: noExpression,
  },
} satisfies Record<string, Character>;

export type CharacterName = keyof typeof cast;

export const characters = Object.fromEntries(
  Object.entries<Character>(cast).map(([name, entry], order) => {
    const expression = entry.picture ? uidFromName("expression", name) : noExpression;
    return [name, { uid: uidFromName("character", name), order, expression, ...entry }];
  }),
) as Record<CharacterName, Character & Required<Pick<Character, "uid" | "order" | "expression">>>;

export const characterDocuments: readonly GameDocument[] = Object.entries(characters).map(
  ([scriptName, { uid, order, expression, shownAs = scriptName, numbers = [] }]) =>
    dataRecord({
      uid,
      category: "characters",
      name: shownAs,
      order,
      data: {
        name: localizable(shownAs),
        textColor: white,
        defaultExpressionId: expression,
        timeTalkingToVoiceVolume: true,
        talkingVolume: 5,
        lipSyncSensitivity: 1,
        breathIntensity: 1,
        idleIntensity: 1,
        params: numbers.map((name) => ({ name, type: 0, value: 0 })),
      },
    }),
);
