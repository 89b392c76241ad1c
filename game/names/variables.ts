/** The one domain that the game's variables and numbered stage objects are filed under. */
export const gameDomain = "com.halvane.qzr.default";

export type VariableKind = "number" | "switch" | "text" | "list";

export const kindOf: unique symbol = Symbol("kind");

/** Names one variable. The kind is for the compiler and the build; it is not written into documents. */
export interface Variable<Kind extends VariableKind> {
  /** 0: belongs to the scene or event that names it. 1: shared by the whole game. */
  readonly scope: 0 | 1;
  readonly index: number;
  readonly domain?: string;
  /** Of a local variable: declared in the document, for the editor and for text codes. */
  readonly name?: string;
  readonly [kindOf]: Kind;
}

export type NumberValue = number | Variable<"number">;
export type TextValue = string | Variable<"text">;
export type SwitchValue = boolean | Variable<"switch">;

/**
 * Names of the game's shared variables. The place in its list is a variable's number, which saved games hold: a new
 * name goes to the end, and none is ever moved or taken out.
 */
export const globalNames = {
  // The one without a name is what the settings' sliders stand for while they are moved.
  number: ["Confirmation Result", "Input Number Result", "Rep boss", "Rep Mak", "Rep teman", ""],
  text: ["CG Gallery Image", "Current Character", "Input Text Result"],
  switch: [
    "In Game",
    "Backlog Opened",
    "Game Skip",
    "Auto Message",
    "In Settings Menu",
    "Tidak Kerja Kelompok",
  ],
  list: ["Choices", "Choice Actions"],
} as const;

type GlobalName<Kind extends VariableKind> = (typeof globalNames)[Kind][number];

const globalsOf =
  <Kind extends VariableKind>(kind: Kind) =>
  (name: GlobalName<Kind>): Variable<Kind> => ({
    scope: 1,
    index: (globalNames[kind] as readonly string[]).indexOf(name),
    domain: gameDomain,
    [kindOf]: kind,
  });

export const globalNumber = globalsOf("number");
export const globalText = globalsOf("text");
export const globalSwitch = globalsOf("switch");
export const globalList = globalsOf("list");

export const sliderValue = globalNumber("");

/** Commands that take a variable by number count from 1. */
export const numberOf = (variable: Variable<VariableKind>): number => variable.index + 1;

const localsOf =
  <Kind extends VariableKind>(kind: Kind) =>
  (index: number, name?: string): Variable<Kind> => ({
    scope: 0,
    index,
    ...(name !== undefined && { name }),
    [kindOf]: kind,
  });

export const localNumber = localsOf("number");
export const localText = localsOf("text");
export const localSwitch = localsOf("switch");
export const localList = localsOf("list");
