/*
 * Fills a small game database before each test and checks how its records are found, renamed and
 * positioned. The services have to be provided first, because `load` takes its documents from
 * `DataManager` and `initialize` then adds them.
 */
import { beforeEach, expect, it } from "vitest";
import { provide, type Services } from "../services";
import { RecordManager } from "./RecordManager";

const record = (category: string, id: string | undefined, data: object, strings = {}) => ({
  uid: id,
  items: { type: "data_record", category, id, data, localizableStrings: strings },
});

let records: RecordManager;

beforeEach(() => {
  const documents = [
    record("characters", "anna", { name: { lcId: "anna" } }),
    record("characters", undefined, { isFolder: true }),
    record("characters", "bert", { name: "Bert" }),
    record("system", "system", { objectPositions: [{ name: "Center" }, { name: "?" }, null] }),
  ];
  records = new RecordManager();
  provide({
    DataManager: { getDocumentsByType: () => documents },
    Graphics: { width: 1280, height: 720 },
    LanguageManager: { string: () => "Anna" },
  } as unknown as Services);
  records.load();
  records.initialize();
});

it("records are found by id and by index, except those without an id", () => {
  expect([records.characters.anna?.index, records.characters[1]?.index]).toEqual(["anna", "bert"]);
  // The folder without an id takes up no index, so Bert directly follows Anna at index 1.
  expect(records.charactersArray).toHaveLength(2);
  expect([records.commonEvents.none, records.commonEventsArray]).toEqual([undefined, []]);
});

it("renamed characters get their translated names back", () => {
  const [anna, bert] = records.charactersArray;
  // Remembers the text "Anna" as the name to restore. Until this call, the remembered name is
  // still the object with the `lcId`.
  records.translate();
  anna.name = "Ann";
  bert.name = "Bob";
  records.resetCharacterNames();
  expect([anna.name, bert.name]).toEqual(["Anna", "Bert"]);
});

it("named positions depend on the size of the object on the screen", () => {
  const object = { dstRect: { width: 200, height: 100 }, zoom: { x: 2, y: 3 } };
  const [center, unknown] = records.system.objectPositions;
  // On the screen the object measures 200 * 2 by 100 * 3, so its centered corner is at (1280 -
  // 400) / 2 = 440 and (720 - 300) / 2 = 210.
  expect([center?.func?.(object), unknown?.func?.(object)]).toEqual([{ x: 440, y: 210 }, null]);
});
