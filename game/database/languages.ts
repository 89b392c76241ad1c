import { gameDocument } from "../builders/document";
import { graphic } from "../builders/primitives";
import type { IconName } from "../names/pictures";

interface Language {
  /** Suffix of localized pictures and movies: the code "jp" shows `Home_jp.png` instead of `Home.png`. */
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
 * Languages in the order of the engine's language menu, then their bundles of translations. The default language
 * ignores its bundle. Texts without a translation appear in the original language.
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
