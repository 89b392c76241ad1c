/** The one domain that the game's variables and numbered stage objects are filed under. */
export const gameDomain = "com.halvane.qzr.default";

export type VariableKind = "number" | "switch" | "text" | "list";

export const variableKind: unique symbol = Symbol("kind");

/** Names one variable. The kind is for the compiler and the build; it is not written into documents. */
export interface Variable<Kind extends VariableKind> {
  /** 0: belongs to the scene or event that names it. 1: shared by the whole game. */
  readonly scope: 0 | 1;
  readonly index: number;
  readonly domain?: string;
  /** Of a local variable: declared in the document, for the editor and for text codes. */
  readonly name?: string;
  readonly [variableKind]: Kind;
}

export type NumberValue = number | Variable<"number">;
export type TextValue = string | Variable<"text">;
export type SwitchValue = boolean | Variable<"switch">;

/**
 * The game's shared variables, each with its number. Saved games know them by that alone: a number stays with its name,
 * and a new name takes the next one.
 */
export const globalNumbers = {
  number: {
    "Confirmation Result": 0,
    "Input Number Result": 1,
    "Rep boss": 2,
    "Rep Mak": 3,
    "Rep teman": 4,
    // What the settings' sliders stand for while they are moved.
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

/** Commands that take a variable by number count from 1. */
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
