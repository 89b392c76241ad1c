import { DataManager, RecordManager } from "../services";
import type { GameDocument } from "./documents";
import type { GraphicReference } from "./records";

export interface Language {
  name: string;
  /** Names variants of resources, such as "jp". */
  code: string;
  /** Of the profile's document. */
  uid: string;
  icon?: GraphicReference;
  bundleUid?: string;
  wordWrap: "spaceBased" | "japanese";
}

type Strings = Record<string, { t: string } | string | undefined>;

const DEFAULT_PROFILE = "07DDA0716161F104";

/** The languages of the game, the current one, and its texts. Every start begins with the default language. */
export class LanguageManager {
  languages: Language[] = [];
  language: Language | null = null;
  defaultLanguage: Language | null = null;
  /** The document of the current language. */
  profile: GameDocument | null = null;
  /** The translations; none while the default language is current. */
  bundle: GameDocument | null = null;
  defaultBundle: { items: { localizableStrings: Strings } } = { items: { localizableStrings: {} } };

  initialize(): void {
    // Its texts are needed as soon as the first scene loads its bundles.
    DataManager.getDocumentByType("custom_strings_bundle");
    this.languages = DataManager.getDocumentsByType("language_profile").map(createLanguage);
    this.defaultLanguage =
      this.languages.find(({ uid }) => uid === DEFAULT_PROFILE) ?? this.languages[0] ?? null;
    if (this.defaultLanguage) this.selectLanguage(this.defaultLanguage);
  }

  /** Pictures and sounds follow at once, texts with the next scene that loads its bundles. */
  selectLanguage(language: Language): void {
    this.language = language;
    this.profile = DataManager.getDocument(language.uid);
  }

  /** Takes the texts of the current language, and tells whether it is another than the default one. */
  loadBundles(): boolean {
    const custom = DataManager.getDocumentByType("custom_strings_bundle");
    const isTranslated = this.language?.uid !== this.defaultLanguage?.uid;
    const bundleUid = isTranslated ? this.language?.bundleUid : undefined;
    this.bundle = bundleUid ? DataManager.getDocument(bundleUid) : null;
    const strings = RecordManager.localizableStrings;
    Object.assign(strings, custom?.items.localizableStrings);
    this.defaultBundle = { items: { localizableStrings: strings } };
    return isTranslated;
  }

  /** The text in the current language, else in the default one, else nothing. */
  string(id: string): string | undefined {
    const strings = this.bundle?.items.localizableStrings as Strings | undefined;
    return textOf(strings?.[id]) || this.stringFromDefault(id);
  }

  stringFromDefault(id: string): string | undefined {
    return textOf(this.defaultBundle.items.localizableStrings[id]);
  }
}

function createLanguage({ uid, items }: GameDocument): Language {
  const { name, code, icon, bundleUid, wordWrap } = items as unknown as Omit<Language, "uid">;
  return { name, code, uid, icon, bundleUid, wordWrap: wordWrap ?? "spaceBased" };
}

function textOf(entry: Strings[string]): string | undefined {
  return typeof entry === "object" ? entry.t : entry;
}
