import { DataManager, RecordManager } from "../services";
import type { GameDocument } from "./documents";
import type { GraphicReference } from "./records";

export interface Language {
  name: string;
  /** Language code that selects the variants of resource files, such as "jp". */
  code: string;
  /** Uid of the document that describes the language. */
  uid: string;
  icon?: GraphicReference;
  bundleUid?: string;
  wordWrap: "spaceBased" | "japanese";
}

type Strings = Record<string, { t: string } | string | undefined>;

const DEFAULT_PROFILE = "07DDA0716161F104";

/**
 * Manages the game's languages and the texts of the selected language. Each start of the game selects the default
 * language.
 */
export class LanguageManager {
  languages: Language[] = [];
  language: Language | null = null;
  defaultLanguage: Language | null = null;
  /** Document that describes the current language. */
  profile: GameDocument | null = null;
  /** Translated texts; null while the default language is selected. */
  bundle: GameDocument | null = null;
  defaultBundle: { items: { localizableStrings: Strings } } = { items: { localizableStrings: {} } };

  initialize(): void {
    // Request the game's custom texts now, since `loadBundles` needs them for the first scene.
    DataManager.getDocumentByType("custom_strings_bundle");
    this.languages = DataManager.getDocumentsByType("language_profile").map(createLanguage);
    this.defaultLanguage =
      this.languages.find(({ uid }) => uid === DEFAULT_PROFILE) ?? this.languages[0] ?? null;
    if (this.defaultLanguage) this.selectLanguage(this.defaultLanguage);
  }

  /** Selects a language. New pictures and movies use the language immediately, texts after the next `loadBundles`. */
  selectLanguage(language: Language): void {
    this.language = language;
    this.profile = DataManager.getDocument(language.uid);
  }

  /** Switches to the texts of the selected language. Returns whether this language differs from the default one. */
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

  /** Returns a text in the current language or, if it is missing there, in the default language. */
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
