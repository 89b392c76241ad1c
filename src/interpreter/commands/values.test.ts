/*
 * Runs commands on variables and lists against a test stage and reads the results back from its
 * variable store. A new stage and store are set up before each test, so values do not leak between
 * tests. Most commands go through `run`; the last group calls interpreter methods directly.
 * Operands and lists usually sit in `variable`, and results arrive in `result`.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { command, createStage } from "../../../tests/testInterpreter";
import type { VariableStore } from "../../runtime/VariableStore";

let store: VariableStore;
const variable = { index: 0 };
const result = { index: 1 };

let stage: ReturnType<typeof createStage>;

/**
 * One update is enough for these commands to finish, so a test can read the store right after the
 * call.
 */
const run = (id: string, params: Record<string, unknown>): void =>
  stage.startCommands([command(id, params)]).update();

beforeEach(() => {
  stage = createStage();
  store = stage.GameManager.variableStore;
  store.setup({ id: "scene" });
});

describe("numbers", () => {
  it.each([
    ["Number", 4, 0, -7, 2, -4],
    ["Number", 5, 0, -7, 2, -1],
    ["Number", 5, 0, 7, -2, 1],
    ["Decimal", 4, 0, 7, 2, 3.5],
    ["Decimal", 4, 1, 7, 2, 4],
    ["Decimal", 0, 1, 0, -2.5, -2],
    ["Decimal", 5, 3, 7.5, 2, 1.5],
    ["Number", 4, 0, 7, 0, 0],
  ])(
    "%s: operation %i, rounding %i on %d and %d gives %d",
    (kind, operation, roundMethod, value, sourceValue, expected) => {
      // The variable holds the left operand and is then overwritten with the result.
      store.setNumberValueTo(variable, value);
      const params = { target: 0, targetVariable: variable, source: 0, sourceValue, operation, roundMethod };
      run(`gs.Change${kind}Variables`, params);
      expect(store.numberValueOf(variable)).toBe(expected);
    },
  );

  it("are stored in variables numbered from 1, and a range gets one random number", () => {
    // With 0.99, the range 1 to 6 gives its upper end, 6.
    vi.spyOn(Math, "random").mockReturnValue(0.99);
    const targets = { target: 1, targetScope: 1, targetRange: { start: 5, end: 2 } };
    run("gs.ChangeNumberVariables", {
      ...targets,
      source: 1,
      sourceRandom: { start: 1, end: 6 },
      operation: 0,
    });
    // The reversed range 5 to 2 still covers variables 2 to 5, which are indexes 1 to 4. Their
    // neighbours at 0 and 5 stay 0.
    expect([0, 1, 2, 3, 4, 5].map((index) => store.numberValueAtIndex(1, index))).toEqual([0, 6, 6, 6, 6, 0]);
    store.setNumberValueTo(variable, 3);
    run("gs.ChangeNumberVariables", {
      target: 2,
      targetScope: 0,
      targetReference: variable,
      source: 0,
      sourceValue: 9,
      operation: 0,
    });
    // Target 2 takes the variable's number from another variable: that one holds 3, so index 2
    // receives the 9.
    expect(store.numberValueAtIndex(0, 2)).toBe(9);
    vi.restoreAllMocks();
  });
});

it.each([
  ["local variables, in a range", { target: 1, scope: 1 }, [0, 2, 3, 4]],
  ["global variables", { target: 0, scope: 2 }, [1, 2, 0, 0]],
])("gs.ResetVariables resets only %s", (_name, params, expected) => {
  // The values 1 and 2 go to store scope 0, and 3 and 4 to store scope 1. Scope 1 of the command
  // clears the former and scope 2 the latter. The range 0 to 0 counts with target 1 but not with
  // target 0, which clears the whole scope.
  const variables = [0, 1].flatMap((scope) => [0, 1].map((index) => ({ scope, index })));
  variables.forEach((each, position) => {
    store.setNumberValueTo(each, position + 1);
  });
  run("gs.ResetVariables", { ...params, range: { start: 0, end: 0 }, type: 0 });
  expect(variables.map((each) => store.numberValueOf(each))).toEqual(expected);
});

it.each([
  [1, 1, "ON"],
  [1, 0, "OFF"],
  [0, 1, "1"],
  [2, "Ya", "Ya"],
])("a character parameter of type %i with the value %s reads as the text %s", (type, value, expected) => {
  // The parameter's declared type decides the text: a value of 1 reads as "ON" under type 1 but as
  // "1" under type 0.
  Object.assign(stage.GameManager, { characterParams: { mia: { mood: value } } });
  const param = { name: "mood", type };
  run("vn.CharacterGetParameter", { characterId: "mia", param, valueType: 2, targetVariable: result });
  expect(store.stringValueOf(result)).toBe(expected);
});

describe("lists", () => {
  const list = (...elements: unknown[]) => store.setListObjectTo(variable, elements);
  const params = { listVariable: variable, targetVariable: result };

  // Popping takes `true` from the end, which reads as 1, and shifting takes "12" from the front.
  // The third command finds the list empty.
  it("return their elements as any type, and 0 when they are empty", () => {
    list("12", true);
    run("gs.ListPop", { ...params, valueType: 0 });
    expect(store.numberValueOf(result)).toBe(1);
    run("gs.ListShift", { ...params, valueType: 0 });
    expect(store.numberValueOf(result)).toBe(12);
    run("gs.ListPop", { ...params, valueType: 2 });
    expect(store.stringValueOf(result)).toBe("0");
  });

  // Index 2 equals the length, and even there nothing is inserted; reading there leaves the 7 in
  // place. Setting index 4 lengthens the list, and the gaps at 2 and 3 join as empty texts.
  it("ignore an index past their end, except when an element is set", () => {
    list("a", "b");
    run("gs.ListInsertAt", { ...params, index: 2, valueType: 2, stringValue: "no" });
    run("gs.ListRemoveAt", { ...params, index: 5 });
    store.setNumberValueTo(result, 7);
    run("gs.ListValueAt", { ...params, index: 2, valueType: 0 });
    expect(store.numberValueOf(result)).toBe(7);
    run("gs.ListSet", { ...params, index: 4, valueType: 2, stringValue: "x" });
    run("gs.ListJoin", { ...params, order: 0, separator: "," });
    expect(store.stringValueOf(result)).toBe("a,b,,,x");
  });

  it("are copied with their inner lists, and stay reversed after a join in reverse order", () => {
    list(["inner"], "b");
    run("gs.ListCopy", params);
    // Changing the inner list of the source after the copy shows that the copy does not share it.
    (store.listObjectOf(variable)[0] as unknown[]).push("more");
    expect(store.listObjectOf(result)).toEqual([["inner"], "b"]);
    run("gs.ListJoin", { ...params, order: 1, separator: "-" });
    expect(store.stringValueOf(result)).toBe("b-inner,more");
    // The first join left the list itself reversed, so this second reversal restores the original
    // order.
    run("gs.ListJoin", { ...params, order: 1, separator: "-" });
    expect(store.stringValueOf(result)).toBe("inner,more-b");
  });

  // Compared as texts, 9 would come before 100 in descending order. The null stays last even then.
  // "C" precedes "a" because capitals have lower character codes.
  it("sort numbers by value and texts by character code, with empty elements last", () => {
    list(10, null, 9, 100);
    run("gs.ListSort", { ...params, sortOrder: 1 });
    expect(store.listObjectOf(variable)).toEqual([100, 10, 9, null]);
    list("b", "a", "C");
    run("gs.ListSort", { ...params, sortOrder: 0 });
    expect(store.listObjectOf(variable)).toEqual(["C", "a", "b"]);
  });
});

// The third value selects the comparison. "10" is less than "9" because texts compare by their
// first differing character, and an unknown selector gives false even for equal values.
describe("an interpreter", () => {
  it.each<[string, unknown[], boolean]>([
    ["equal", ["a", "a", 0], true],
    ["greater", [true, false, 2], true],
    ["less, by character code", ["10", "9", 4], true],
    ["at most", [3, 2, 5], false],
    ["an unknown comparison", [1, 1, 6], false],
  ])("compares two values: %s", (_name, [a, b, operation], expected) => {
    expect(stage.startCommands([]).compare(a as string, b as string, operation as number)).toBe(expected);
  });

  it("calculates with fractions, and converts list elements to the type of the variable", () => {
    const interpreter = stage.startCommands([]);
    const params = { target: 0, targetVariable: variable, source: 0, sourceValue: 7.5, operation: 0 };
    // Rounding method 2 turns 7.5 into 8.
    interpreter.changeDecimalVariables(params, 2);
    interpreter.storeListValue(result, ["12"], "12", 0);
    interpreter.storeListValue(result, [[]], [], 1);
    interpreter.storeListValue(result, [3], 3, 2);
    expect(store.numberValueOf(variable)).toBe(8);
    // The three writes to `result` do not overwrite one another, since its number, boolean and
    // text are stored separately. The empty list became true.
    const stored = [store.numberValueOf(result), store.booleanValueOf(result), store.stringValueOf(result)];
    expect(stored).toEqual([12, true, "3"]);
  });
});
