/*
 * Runs VariableStore against freshly created persistent data, with two declared variable domains
 * and a selected local context before each test. The tests write through one access path and read
 * through another (by domain name, by domain index, or through the raw lists), so they also check
 * that these paths reach the same storage. Saved games are imitated by passing the data through
 * JSON and linking it to a new store, or by migrating the store to another list of domains. The
 * order is fixed: domains first, then the persistent data, then reads and writes.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { type DataManager, provide } from "../services";
import { VariableStore } from "./VariableStore";
import { createPersistentVariables, type PersistentVariables } from "./variablesByDomain";

const DOMAIN = "com.halvane.qzr.default";
const other = { index: 1, scope: 1, domain: "other" };
let data: PersistentVariables;
let store: VariableStore;

beforeEach(() => {
  data = createPersistentVariables();
  store = new VariableStore();
  // Has to run before `linkPersistent`, since `setupDomains` links new empty persistent data. In
  // the reverse order, writes would no longer reach `data`.
  store.setupDomains([DOMAIN, "other"]);
  store.linkPersistent(data);
  // With a context selected, local variables resolve without asking `GameManager` for a running
  // scene.
  store.setupTempVariables({ id: "scene" });
});

describe("VariableStore", () => {
  it("returns a default value for a variable that was never set", () => {
    for (const scope of [0, 1, 2]) {
      expect(store.numberValueOf({ index: 7, scope })).toBe(0);
      expect(store.stringValueOf({ index: 7, scope })).toBe("");
      expect(store.booleanValueOf({ index: 7, scope })).toBe(false);
      expect(store.listObjectOf({ index: 7, scope })).toEqual([]);
    }
    // Only an object with an `index` counts as a reference, so these plain values skip the lookup
    // and are merely converted.
    expect([store.numberValueOf(4), store.booleanValueOf(""), store.booleanValueOf("x")]).toEqual([
      4,
      false,
      true,
    ]);
  });

  it("finds a domain by name and by index, and separates domains, scopes and contexts", () => {
    store.setNumberValueTo({ index: 0, scope: 1, domain: DOMAIN }, 5);
    expect(store.numberValueAtIndex(1, 0, 0)).toBe(5);
    expect(store.numberValueAtIndex(1, 0, "other")).toBe(0);
    // Without a scope the variable is local. The explicit context sends the write to "event" while
    // "scene" stays selected, so the next line still reads 0.
    store.setNumberValueTo({ index: 0 }, 6, { id: "event" });
    expect([store.numberValueOf({ index: 0 }), store.tempNumbers]).toEqual([0, []]);
    store.setup({ id: "event" });
    expect([store.numberValueOf({ index: 0 }), store.tempNumbers]).toEqual([6, [6]]);
  });

  it("has global and persistent variables even if the game declares no domain", () => {
    // An empty list becomes one domain named "". While the first domain has that name, unknown
    // names such as "undeclared" resolve to it.
    store.setupDomains([]);
    store.linkPersistent(data);
    for (const scope of [1, 2]) {
      store.setNumberValueTo({ index: 0, scope }, 5);
      expect(store.numberValueAtIndex(scope, 0, "undeclared")).toBe(5);
    }
    expect([store.numbers, store.persistentNumbers]).toEqual([[5], [5]]);
  });

  it("accepts a domain that a host page adds, even without stored data", () => {
    store.changeDomain("added");
    store.setNumberValueAtIndex(2, 0, 5, "added");
    expect(data.persistentNumbers.added).toEqual([5]);
    // This store gets neither `setupDomains` nor `linkPersistent`, so it relies on the initial
    // values of its fields.
    store = new VariableStore();
    store.changeDomain("added");
    for (const scope of [1, 2]) {
      store.setNumberValueAtIndex(scope, 0, 5, "added");
      expect(store.numberValueAtIndex(scope, 0, "added")).toBe(5);
    }
  });

  it("stores persistent variables under the name and the index of their domain", () => {
    store.setNumberValueTo({ index: 2, scope: 2 }, 9);
    // JSON turns a list that is reachable under two keys into two separate lists. Linking has to
    // join them again, or the reset below would reach only one of them.
    const readAgain = JSON.parse(JSON.stringify(data));
    const next = new VariableStore();
    next.setupDomains([DOMAIN]);
    next.linkPersistent(readAgain);
    expect(next.numberValueOf({ index: 2, scope: 2, domain: DOMAIN })).toBe(9);
    next.clearPersistentVariables(0);
    expect(readAgain.persistentNumbers["0"][2]).toBe(0);
    expect(readAgain.persistentNumbers[DOMAIN][2]).toBe(0);
  });

  /** Earlier builds stored lists by domain index, and usually also by domain name. */
  it.each([
    [
      "another index after an update",
      { 0: [1], [DOMAIN]: [1], 1: [2], other: [2] },
      { added: 0, other: 2, [DOMAIN]: 1 },
    ],
    [
      "a name that is the index of another domain",
      { 0: [1], [DOMAIN]: [1], 1: [2], other: [2] },
      { 1: 0, [DOMAIN]: 1, 0: 0 },
    ],
    ["different lists under its index and its name", { 0: [1], [DOMAIN]: [] }, { added: 0, [DOMAIN]: 1 }],
    ["a list only under its index", { 0: [1] }, { [DOMAIN]: 1, added: 0 }],
    ["no name yet", { 0: [1], "": [1] }, { [DOMAIN]: 1, added: 0 }],
  ])("finds the persistent variables of a domain that has %s", (_, persistentNumbers, expected) => {
    Object.assign(data, { persistentNumbers });
    // Integer-like keys come first in ascending order, whatever the order in the literal: { 1: 0,
    // [DOMAIN]: 1, 0: 0 } declares "0", "1", DOMAIN. `Object.values` uses the same order, so the
    // results line up.
    const domains = Object.keys(expected);
    const readAfterStart = () => {
      data = JSON.parse(JSON.stringify(data));
      store = new VariableStore();
      store.setupDomains(domains);
      store.linkPersistent(data);
      return domains.map((domain) => store.numberValueAtIndex(2, 0, domain));
    };
    expect(readAfterStart()).toEqual(Object.values(expected));
    // Writes different values, 10, 11 and so on, so that the second start would reveal two domains
    // sharing a list or an old list winning over the new one.
    domains.forEach((domain, index) => void store.setNumberValueAtIndex(2, 0, 10 + index, domain));
    expect(readAfterStart()).toEqual(domains.map((_, index) => 10 + index));
  });

  it.each([
    ["that adds a domain", [DOMAIN], ["added", DOMAIN], { added: 0, [DOMAIN]: 5 }],
    ["that names the first domain", ["", "2"], [DOMAIN, "0", "2"], { 0: 0, [DOMAIN]: 5, 2: 6 }],
    [
      "that adds a domain named like an index",
      [DOMAIN, "2"],
      [DOMAIN, "2", "0"],
      { 0: 0, [DOMAIN]: 5, 2: 6 },
    ],
  ])("keeps the global variables of a saved game after an update %s", (_, saved, declared, expected) => {
    store.setupDomains(saved);
    saved.forEach((domain, index) => void store.setNumberValueAtIndex(1, 0, 5 + index, domain));
    // Earlier builds also stored the variables by the index of their variable domain.
    Object.assign(
      store.globals,
      saved.map((domain) => store.globals[domain]),
    );
    // Lists are taken over by domain name only. In the second case "" becomes DOMAIN and keeps 5,
    // "2" keeps 6, and the new domain "0" starts at 0 although `globals` has an entry under the
    // index 0.
    store.migrateDomains(declared);
    for (const [domain, value] of Object.entries(expected)) {
      expect(store.numberValueAtIndex(1, 0, domain)).toBe(value);
      expect(store.numberValueAtIndex(1, 0, declared.indexOf(domain))).toBe(value);
    }
    // Migration replaces the selected index 0 by a name. Otherwise, in the first case, 0 would now
    // select "added" and read 0 instead of 5.
    expect(store.numberValueAtIndex(1, 0, store.domain)).toBe(5);
  });

  it.each([0, ""])("selects the first domain by %j, also after a saved game is loaded", (first) => {
    store.setNumberValueAtIndex(1, 0, 5);
    store.changeDomain("added");
    // Neither value adds a domain: 0 is an index, and "" resolves to the first domain because no
    // domain has that name.
    store.changeDomain(first);
    expect(store.numbers).toEqual([5]);
    store.migrateDomains([DOMAIN, "other"]);
    expect([store.numbers, store.numberValueAtIndex(1, 0)]).toEqual([[5], 5]);
  });

  it("reports an undeclared domain and changes no other variables", () => {
    const logError = vi.spyOn(console, "error").mockImplementation(() => {});
    for (const scope of [1, 2]) {
      const mistyped = { index: 0, scope, domain: "mistyped" };
      store.setNumberValueTo({ index: 0, scope }, 5);
      store.setNumberValueTo(mistyped, 7);
      expect([store.numberValueOf({ index: 0, scope }), store.numberValueOf(mistyped)]).toEqual([5, 0]);
    }
    // Two writes give one report, because reported names are remembered for the whole module,
    // across stores and tests. Another test that expects this report needs a different name.
    expect(logError).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('"mistyped"'));
  });

  it("resets a range of one type in the current domain", () => {
    store.changeDomain("other");
    for (let index = 0; index < 12; index++) store.setNumberValueTo({ ...other, index }, 1);
    store.setStringValueTo(other, "stays");
    store.setBooleanValueTo(other, true);
    // Both ends are included: indexes 5 to 9 become 0, while 10 and 11 keep 1.
    store.clearGlobalVariables(2, { start: 5, end: 9 });
    expect(store.globals.other.numbers).toEqual([1, 1, 1, 1, 1, 0, 0, 0, 0, 0, 1, 1]);
    expect([store.stringValueOf(other), store.booleanValueOf(other)]).toEqual(["stays", true]);
    store.clearGlobalVariables(1);
    expect([store.stringValueOf(other), store.booleanValueOf(other)]).toEqual(["stays", false]);
    // Without `end` the range runs to the last variable. From index 9 on, the list is then 0 from
    // the earlier reset, the untouched 1, and 0 from this one.
    store.clearGlobalVariables(2, { start: 11 });
    expect(store.numbersByDomain.other.slice(9)).toEqual([0, 1, 0]);
    expect(store.numbersByDomain[1]).toBe(store.numbers);
    store.clearAllGlobalVariables();
    expect(store.numbers).toBe(store.globals[DOMAIN]!.numbers);
  });

  it("gives each reset list variable a separate list", () => {
    store.setListObjectTo({ index: 1 }, [1]);
    store.clearLocalVariables(null, 4);
    // `push` changes the returned list in place, so one list shared by the reset variables would
    // show "x" at index 1 too.
    store.listObjectOf({ index: 0 }).push("x");
    expect(store.listObjectOf({ index: 1 })).toEqual([]);
  });

  it("finds variables by their declared names", () => {
    const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
    const documents = [{ items: { domain: DOMAIN, numbers: [{ name: "coins", index: 3 }] } }];
    provide({ DataManager: { getDocumentsByType: () => documents } as unknown as typeof DataManager });
    // The name is found although no document declares this domain.
    expect(store.indexOfVariable("coins", "number", 1, "unknown domain")).toBe(3);
    expect(store.indexOfVariable("gems", "number", 2)).toBe(0);
    expect(warn).toHaveBeenCalledWith("Variable referenced by name not found: gems (persistent, number)");
    const owner = { sceneDocument: { items: { stringVariables: [{ name: "who", index: 2 }] } } };
    // Names of local variables come from the owner of the selected context, so the lookup needs no
    // context argument.
    store.setupTempVariables({ id: "scene", owner });
    expect(store.indexOfVariable("who", "string", 0)).toBe(2);
  });
});
