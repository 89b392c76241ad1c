import type { HairstyleName } from "./hairstyles";
import type { HandsName } from "./hands";
import type { clothInks, hairInks, skins } from "./inks";

/** Somebody in the background. */
export interface Pupil {
  /** A veil covers the hair. */
  readonly hair: HairstyleName | "veil";
  readonly hairInk?: keyof typeof hairInks;
  /** No pupil any more: a moustache, and the first grey hairs. */
  readonly grown?: boolean;
  readonly skin?: keyof typeof skins;
  /** Share of the usual height, for those who stand. */
  readonly height?: number;
  /** Trousers or skirt, for those who stand; grey in this school. */
  readonly lower?: keyof typeof clothInks;
  /** Worn over the school shirt. */
  readonly jacket?: keyof typeof clothInks;
  /** Worn over everything by those who work here. No school tie goes with it. */
  readonly apron?: keyof typeof clothInks;
  /** Turned to the neighbour on the left (-1) or right (1), as the pupil has them. */
  readonly looks?: -1 | 0 | 1;
  readonly looksDown?: boolean;
  readonly mouth?: "calm" | "smile" | "open";
  /** What the hands do on the table. */
  readonly hands?: HandsName;
}

const girls: readonly Pupil["hair"][] = ["bob", "tied", "long", "veil"];

/** Girls wear a long skirt. */
export const isGirl = ({ hair }: Pupil): boolean => girls.includes(hair);
