/** Domain (namespace) of the game's global variables and numbered objects. */
export const gameDomain = "com.halvane.qzr.default";

export type VariableKind = "number" | "switch" | "text" | "list";

export const variableKind: unique symbol = Symbol("kind");

/** Reference to a variable. The game's documents do not contain the variable's kind, which only the build needs. */
export interface Variable<Kind extends VariableKind> {
  /** 0: local variable of the scene or common event that uses it. 1: global variable. */
  readonly scope: 0 | 1;
  readonly index: number;
  readonly domain?: string;
  /** Name of a local variable in its document's declarations. */
  readonly name?: string;
  readonly [variableKind]: Kind;
}

export type NumberValue = number | Variable<"number">;
export type TextValue = string | Variable<"text">;
export type SwitchValue = boolean | Variable<"switch">;

/**
 * Indexes of the global variables. Saved games store the values by index, so do not change the index of a name. A new
 * name gets the next index.
 */
export const globalNumbers = {
  number: {
    "Confirmation Result": 0,
    "Input Number Result": 1,
    "Rep boss": 2,
    "Rep Mak": 3,
    "Rep teman": 4,
    // Value of a slider that the player is dragging in the settings. The game's documents have no name for this
    // variable.
    "": 5,
  },
  text: { "CG Gallery Image": 0, "Current Character": 1, "Input Text Result": 2 },
  switch: {
    "In Game": 0,
    "Backlog Opened": 1,
    "Game Skip": 2,
    "Auto Message": 3,
    "In Settings Menu": 4,
    "Tidak Kerja Kelompok": 5,
  },
  list: { Choices: 0, "Choice Actions": 1 },
} as const;

type GlobalName<Kind extends VariableKind> = keyof (typeof globalNumbers)[Kind] & string;

const globalOfKind =
  <Kind extends VariableKind>(kind: Kind) =>
  (name: GlobalName<Kind>): Variable<Kind> => ({
    scope: 1,
    index: (globalNumbers[kind] as Record<string, number>)[name]!,
    domain: gameDomain,
    [variableKind]: kind,
  });

export const globalNumber = globalOfKind("number");
export const globalText = globalOfKind("text");
export const globalSwitch = globalOfKind("switch");
export const globalList = globalOfKind("list");

export const sliderValue = globalNumber("");

/** Returns a variable's index counted from 1, as text codes and some commands expect it. */
export const oneBasedIndex = (variable: Variable<VariableKind>): number => variable.index + 1;

const localOfKind =
  <Kind extends VariableKind>(kind: Kind) =>
  (index: number, name?: string): Variable<Kind> => ({
    scope: 0,
    index,
    ...(name !== undefined && { name }),
    [variableKind]: kind,
  });

export const localNumber = localOfKind("number");
export const localText = localOfKind("text");
export const localSwitch = localOfKind("switch");
export const localList = localOfKind("list");
