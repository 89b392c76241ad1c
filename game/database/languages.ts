import { gameDocument } from "../builders/document";
import { graphic } from "../builders/primitives";
import type { IconName } from "../names/pictures";

interface Language {
  /** Ends the names of pictures and films that take another's place in this language: `Home_jp.png` for `Home.png`. */
  readonly code: string;
  readonly icon: IconName;
  readonly wordWrap: "spaceBased" | "japanese";
  readonly bundleUid: string;
}

const japaneseBundle = "02A910427AB1B34A6B9A7450147ACDA683AD";
const germanBundle = "EA69DA63K0929A40BCSA42DE3A02853789EF";

const language = (uid: string, name: string, { icon, ...profile }: Language) =>
  gameDocument(uid, { name, type: "language_profile", ...profile, icon: graphic(icon) });

const translations = (uid: string, name: string) =>
  gameDocument(uid, { name, type: "language_bundle", localizableStrings: {} });

/**
 * The languages, in the order of the language menu. The engine knows the default one by its uid; it shows every
 * text as written. The others look it up in their bundle, which may leave texts out.
 */
export const languageDocuments = [
  language("07DDA0716161F104", "English", {
    code: "en_US",
    icon: "United-Kingdom",
    wordWrap: "spaceBased",
    bundleUid: germanBundle,
  }),
  language("E271A7DE85EB214C424BB273A907C130EA65", "Japanese", {
    code: "jp",
    icon: "Japan",
    wordWrap: "japanese",
    bundleUid: japaneseBundle,
  }),
  translations(japaneseBundle, "Japanese Bundle"),
  translations(germanBundle, "German Bundle"),
  translations("07DDA09123019333", "House"),
];
