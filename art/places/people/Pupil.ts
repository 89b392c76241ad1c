import type { HairstyleName } from "./hairstyles";
import type { HandsName } from "./hands";
import type { clothInks, hairInks, skins } from "./inks";

/** Description of a person in the background of a place. */
export interface Pupil {
  /** Hairstyle, or "veil" if a veil covers the hair. */
  readonly hair: HairstyleName | "veil";
  readonly hairInk?: keyof typeof hairInks;
  /** Whether the person is an adult, with a moustache and some grey hair. */
  readonly grown?: boolean;
  readonly skin?: keyof typeof skins;
  /** Factor for the height of a standing person. */
  readonly height?: number;
  /** Colour of the trousers or skirt of a standing person. The default is the grey of the school uniform. */
  readonly lower?: keyof typeof clothInks;
  /** Colour of a jacket over the school shirt. */
  readonly jacket?: keyof typeof clothInks;
  /** Colour of a seller's apron. A person with an apron wears no school tie. */
  readonly apron?: keyof typeof clothInks;
  /** Direction of the head: toward the person's left (-1) or right (1) neighbour, or straight ahead (0). */
  readonly looks?: -1 | 0 | 1;
  readonly looksDown?: boolean;
  readonly mouth?: "calm" | "smile" | "open";
  /** Pose of the hands of a person at a table. */
  readonly hands?: HandsName;
}

const girls: readonly Pupil["hair"][] = ["bob", "tied", "long", "veil"];

/** Whether the person wears a skirt, which depends on the hairstyle. */
export const isGirl = ({ hair }: Pupil): boolean => girls.includes(hair);
