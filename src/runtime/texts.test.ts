/*
 * Checks which text `lcs` and `lcsi` return for an id, depending on the selected language and the
 * fallbacks. Real record and language managers are filled from a short list of documents, which a
 * stub of the data manager looks up. Each test gets new managers, so a selected language does not
 * carry over to the next one.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { provide, type Services } from "../services";
import type { GameDocument } from "./documents";
import { LanguageManager } from "./LanguageManager";
import { RecordManager } from "./RecordManager";
import { lcs, lcsi } from "./texts";

const record = (category: string, id: string | undefined, data: object, strings = {}) => ({
  uid: id,
  items: { type: "data_record", category, id, data, localizableStrings: strings },
});
/**
 * `hello` occurs in two records, and the later one wins. `back` has a text in a record, another in
 * the custom bundle and an empty one in Japanese, while `bare` exists only in Japanese. The
 * Japanese bundle mixes plain strings with objects that hold the text in `t`.
 */
const documents = [
  record("characters", "anna", { name: "Anna" }, { hello: { t: "Hello" }, back: { t: "Back" } }),
  record("characters", undefined, { isFolder: true }, { folder: { t: "Folder" } }),
  record("characters", "bert", { name: "Bert" }, { hello: { t: "Hello, later" } }),
  record("system", "system", {}),
  { uid: "07DDA0716161F104", items: { type: "language_profile", name: "English", code: "en_US" } },
  { uid: "JP", items: { type: "language_profile", code: "jp", bundleUid: "jp-texts", wordWrap: "japanese" } },
  {
    uid: "jp-texts",
    items: { type: "language_bundle", localizableStrings: { hello: "やあ", back: "", bare: { t: "裸" } } },
  },
  { uid: "custom", items: { type: "custom_strings_bundle", localizableStrings: { back: { t: "Return" } } } },
] as unknown as GameDocument[];

let languages: LanguageManager;

beforeEach(() => {
  languages = new LanguageManager();
  const records = new RecordManager();
  const ofType = (type: string) => documents.filter(({ items }) => items.type === type);
  provide({
    DataManager: {
      getDocumentsByType: ofType,
      getDocumentByType: (type: string) => ofType(type)[0] ?? null,
      getDocument: (uid: string) => documents.find((document) => document.uid === uid) ?? null,
    },
    RecordManager: records,
    LanguageManager: languages,
  } as unknown as Services);
  records.load();
  records.initialize();
  languages.initialize();
  languages.loadBundles();
});

describe("texts", () => {
  it("come from the current language or, if missing there, from the default language", () => {
    const texts = () => [
      lcs({ lcId: "hello" }),
      lcs({ lcId: "back", defaultText: "b" }),
      lcsi("bare"),
      lcsi(null),
    ];
    // The custom bundle outranks the record, hence "Return" and not "Back". The `defaultText` "b"
    // is not reached, because it counts only if the id has no text.
    expect(texts()).toEqual(["Hello, later", "Return", "", ""]);
    languages.selectLanguage(languages.languages[1]);
    expect(languages.loadBundles()).toBe(true);
    // The empty Japanese text of `back` counts as missing, so the default language supplies
    // "Return".
    expect(texts()).toEqual(["やあ", "Return", "裸", ""]);
    languages.selectLanguage(languages.languages[0]);
    languages.loadBundles();
    expect(texts()).toEqual(["Hello, later", "Return", "", ""]);
  });

  // No document has the id `none`, so `fallbackText` decides: it reads `t`, or passes the value to
  // `lcs` again, which looks up `folder`. A null stays null for a whole text but becomes an empty
  // string once a `part` is requested. The last three values are not localizable and come back
  // unchanged.
  it.each([
    [{ lcId: "none", defaultText: "plain" }, "plain"],
    [{ lcId: "none", defaultText: { t: "record" } }, "record"],
    [{ lcId: "none", defaultText: { lcId: "folder" } }, "Folder"],
    [{ lcId: "none", defaultText: null }, null],
    [{ lcId: "none", defaultText: null, part: 0 }, ""],
    ["text", "text"],
    [5, 5],
    [null, null],
  ])("lcs(%j) returns %j", (value, text) => {
    expect(lcs(value)).toBe(text);
  });
});
