import { gameDocument } from "../builders/document";
import { gameDomain, globalNumbers } from "../names/variables";

function declareVariables(scope: 1 | 2, numbers: Readonly<Record<string, number>>, count: number) {
  const names = new Map(Object.entries(numbers).map(([name, number]) => [number, name]));
  return Array.from({ length: count }, (_, index) => ({ index, name: names.get(index) ?? "", scope }));
}

/** Declares the global variables. Each saved game has its own values. */
export const globalVariablesDocument = gameDocument("07DDA1E133116330", {
  name: "Global Variables",
  type: "global_variables",
  domain: gameDomain,
  numbers: declareVariables(1, globalNumbers.number, 100),
  strings: declareVariables(1, globalNumbers.text, 4),
  booleans: declareVariables(1, globalNumbers.switch, 20),
  lists: declareVariables(1, globalNumbers.list, 5),
});

/** Declares the persistent variables, which all saved games of a player share. The story uses none of them. */
export const persistentVariablesDocument = gameDocument("3F03BABAK26C5A4719SAA3EEC117B0A80A02", {
  name: "Persistent Variables",
  type: "persistent_variables",
  domain: gameDomain,
  numbers: declareVariables(2, { "My Per": 0 }, 1),
  strings: declareVariables(2, {}, 1),
  booleans: declareVariables(2, {}, 1),
  lists: declareVariables(2, {}, 1),
});
