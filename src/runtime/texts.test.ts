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
const documents = [
  record("characters", "anna", { name: "Anna" }, { hello: { t: "Hello" }, back: { t: "Back" } }),
  record("characters", undefined, { isFolder: true }, { folder: { t: "Folder" } }),
  record("characters", "bert", { name: "Bert" }, { hello: { t: "Hello, later" } }),
  record("system", "system", {
    colors: [{ red: 1, green: 2, blue: 3, alpha: 4 }],
    objectPositions: [{ name: "Center" }, { name: "?" }, null],
  }),
  { uid: "07DDA0716161F104", items: { type: "language_profile", name: "English", code: "en_US" } },
  { uid: "JP", items: { type: "language_profile", code: "jp", bundleUid: "jp-texts", wordWrap: "japanese" } },
  {
    uid: "jp-texts",
    items: { type: "language_bundle", localizableStrings: { hello: "やあ", back: "", bare: { t: "裸" } } },
  },
  { uid: "custom", items: { type: "custom_strings_bundle", localizableStrings: { back: { t: "Return" } } } },
] as unknown as GameDocument[];

let languages: LanguageManager;
let records: RecordManager;

beforeEach(() => {
  languages = new LanguageManager();
  records = new RecordManager();
  const ofType = (type: string) => documents.filter(({ items }) => items.type === type);
  provide({
    DataManager: {
      getDocumentsByType: ofType,
      getDocumentByType: (type: string) => ofType(type)[0] ?? null,
      getDocument: (uid: string) => documents.find((document) => document.uid === uid) ?? null,
    },
    Graphics: { width: 1280, height: 720 },
    RecordManager: records,
    LanguageManager: languages,
  } as unknown as Services);
  records.load();
  records.initialize();
  languages.initialize();
  languages.loadBundles();
});

describe("texts", () => {
  it("come from the current language, else the default one, else the place where they stand", () => {
    const texts = () => [
      lcs({ lcId: "hello" }),
      lcs({ lcId: "back", defaultText: "b" }),
      lcsi("bare"),
      lcsi(null),
    ];
    expect(texts()).toEqual(["Hello, later", "Return", "", ""]);
    languages.selectLanguage(languages.languages[1]);
    expect(languages.loadBundles()).toBe(true);
    expect(texts()).toEqual(["やあ", "Return", "裸", ""]);
    languages.selectLanguage(languages.languages[0]);
    languages.loadBundles();
    expect(texts()).toEqual(["Hello, later", "Return", "", ""]);
  });

  it.each([
    [{ lcId: "none", defaultText: "plain" }, "plain"],
    [{ lcId: "none", defaultText: { t: "record" } }, "record"],
    [{ lcId: "none", defaultText: { lcId: "folder" } }, "Folder"],
    [{ lcId: "none", defaultText: null }, null],
    [{ lcId: "none", defaultText: null, part: 0 }, ""],
    ["text", "text"],
    [5, 5],
    [null, null],
  ])("lcs(%j) gives %j", (value, text) => {
    expect(lcs(value)).toBe(text);
  });
});

it("records are found by id and by place, those without an id not at all", () => {
  expect([records.characters.anna?.index, records.characters[1]?.index]).toEqual(["anna", "bert"]);
  expect(records.charactersArray).toHaveLength(2);
  expect([records.commonEvents.none, records.commonEventsArray]).toEqual([undefined, []]);
});

it("characters that a game has renamed get their translated names back", () => {
  const [anna, bert] = records.charactersArray;
  anna.name = { lcId: "hello" } as typeof anna.name;
  records.translate();
  anna.name = "Ann";
  bert.name = "Bob";
  records.resetCharacterNames();
  expect([anna.name, bert.name]).toEqual(["Hello, later", "Bert"]);
});

it("named positions place an object by its size on screen", () => {
  const object = { dstRect: { width: 200, height: 100 }, zoom: { x: 2, y: 2 } };
  const [center, unknown] = records.system.objectPositions;
  expect([center?.func?.(object), unknown?.func?.(object)]).toEqual([{ x: 440, y: 260 }, null]);
});
