import { gameDomain, globalNames } from "../names/variables";
import { gameDocument } from "../words/document";

const declare = (scope: 1 | 2, names: readonly string[], count: number) =>
  Array.from({ length: count }, (_, index) => ({ index, name: names[index] ?? "", scope }));

/** Names the variables that the whole game shares. */
export const globalVariablesDocument = gameDocument("07DDA1E133116330", {
  name: "Global Variables",
  type: "global_variables",
  domain: gameDomain,
  numbers: declare(1, globalNames.number, 100),
  strings: declare(1, globalNames.text, 4),
  booleans: declare(1, globalNames.switch, 20),
  lists: declare(1, globalNames.list, 5),
});

/** Names the variables that outlive a game. None is in use. */
export const persistentVariablesDocument = gameDocument("3F03BABAK26C5A4719SAA3EEC117B0A80A02", {
  name: "Persistent Variables",
  type: "persistent_variables",
  domain: gameDomain,
  numbers: declare(2, ["My Per"], 1),
  strings: declare(2, [], 1),
  booleans: declare(2, [], 1),
  lists: declare(2, [], 1),
});
