import { beforeEach, describe, expect, it, vi } from "vitest";
import { type DataManager, provide } from "../services";
import { VariableStore } from "./VariableStore";
import type { PersistentVariables } from "./variablesByDomain";

const DOMAIN = "com.halvane.qzr.default";
const other = { index: 1, scope: 1, domain: "other" };
let data: PersistentVariables;
let store: VariableStore;

beforeEach(() => {
  data = { persistentNumbers: {}, persistentStrings: {}, persistentBooleans: {}, persistentLists: {} };
  store = new VariableStore();
  store.setupDomains([DOMAIN, "other"]);
  store.linkPersistent(data);
  store.setupTempVariables({ id: "scene" });
});

describe("VariableStore", () => {
  it("reads what was never set as the kind's neutral value", () => {
    for (const scope of [0, 1, 2]) {
      expect(store.numberValueOf({ index: 7, scope })).toBe(0);
      expect(store.stringValueOf({ index: 7, scope })).toBe("");
      expect(store.booleanValueOf({ index: 7, scope })).toBe(false);
      expect(store.listObjectOf({ index: 7, scope })).toEqual([]);
    }
    expect([store.numberValueOf(4), store.booleanValueOf(""), store.booleanValueOf("x")]).toEqual([
      4,
      false,
      true,
    ]);
  });

  it("finds a domain by name and by place, and keeps domains, scopes and contexts apart", () => {
    store.setNumberValueTo({ index: 0, scope: 1, domain: DOMAIN }, 5);
    expect(store.numberValueAtIndex(1, 0, 0)).toBe(5);
    expect(store.numberValueAtIndex(1, 0, "other")).toBe(0);
    store.setNumberValueTo({ index: 0 }, 6, { id: "event" });
    expect([store.numberValueOf({ index: 0 }), store.tempNumbers]).toEqual([0, []]);
    store.setup({ id: "event" });
    expect([store.numberValueOf({ index: 0 }), store.tempNumbers]).toEqual([6, [6]]);
  });

  it("has variables to share in a game that declares none", () => {
    store.setupDomains([]);
    store.linkPersistent(data);
    for (const scope of [1, 2]) {
      store.setNumberValueTo({ index: 0, scope }, 5);
      expect(store.numberValueAtIndex(scope, 0, "undeclared")).toBe(5);
    }
    expect([store.numbers, store.persistentNumbers]).toEqual([[5], [5]]);
  });

  it("keeps persistent variables in the installation's data, under both names of their domain", () => {
    store.setNumberValueTo({ index: 2, scope: 2 }, 9);
    const readAgain = JSON.parse(JSON.stringify(data));
    const next = new VariableStore();
    next.setupDomains([DOMAIN]);
    next.linkPersistent(readAgain);
    expect(next.numberValueOf({ index: 2, scope: 2, domain: DOMAIN })).toBe(9);
    next.clearPersistentVariables(0);
    expect(readAgain.persistentNumbers["0"][2]).toBe(0);
    expect(readAgain.persistentNumbers[DOMAIN][2]).toBe(0);
  });

  it("resets a range of one kind in the current domain, also where references reach it", () => {
    store.changeDomain("other");
    for (let index = 0; index < 12; index++) store.setNumberValueTo({ ...other, index }, 1);
    store.setStringValueTo(other, "stays");
    store.clearGlobalVariables(2, { start: 5, end: 9 });
    expect(store.globals.other.numbers).toEqual([1, 1, 1, 1, 1, 0, 0, 0, 0, 0, 1, 1]);
    expect(store.stringValueOf(other)).toBe("stays");
  });

  it("gives every reset list variable a list of its own", () => {
    store.setListObjectTo({ index: 1 }, [1]);
    store.clearLocalVariables(null, 4);
    store.listObjectOf({ index: 0 }).push("x");
    expect(store.listObjectOf({ index: 1 })).toEqual([]);
  });

  it("finds variables by their declared names", () => {
    const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
    const documents = [{ items: { domain: DOMAIN, numbers: [{ name: "coins", index: 3 }] } }];
    provide({ DataManager: { getDocumentsByType: () => documents } as unknown as typeof DataManager });
    expect(store.indexOfVariable("coins", "number", 1, "unknown domain")).toBe(3);
    expect(store.indexOfVariable("gems", "number", 2)).toBe(0);
    expect(warn).toHaveBeenCalledWith("Variable referenced by name not found: gems (persistent, number)");
    const owner = { sceneDocument: { items: { stringVariables: [{ name: "who", index: 2 }] } } };
    store.setupTempVariables({ id: "scene", owner });
    expect(store.indexOfVariable("who", "string", 0)).toBe(2);
  });
});
