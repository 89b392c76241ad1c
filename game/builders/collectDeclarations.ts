import { type Variable, type VariableKind, variableKind } from "../names/variables";
import type { Command } from "./command";
import type { LocalizableText } from "./primitives";

// Each of the game's documents lists the texts and the named variables of its commands. These functions create the
// lists.

/** Yields each object inside `data`, with the command that contains it. */
function* walkRecords(data: object, command?: Command): Generator<[record: object, command?: Command]> {
  yield [data, command];
  const inside = "indent" in data ? (data as Command) : command;
  for (const value of Object.values(data))
    if (value && typeof value === "object") yield* walkRecords(value, inside);
}

/** Note for translators: the uids of a text's speaker (`cid`) and command (`eid`). */
interface TranslatorNote {
  readonly cid?: string | 0;
  readonly eid?: string;
}

/** Returns all translatable texts in `data` by their ids. `t` is the text, `d` the note for translators. */
export function collectStrings(data: object): Record<string, { t: string; d: TranslatorNote | null }> {
  const strings = [...walkRecords(data)].flatMap(([record, command]) => {
    if (!("lcId" in record)) return [];
    const { lcId, defaultText: t } = record as LocalizableText;
    return [[lcId, { t, d: command ? translatorNote(command) : null }]];
  });
  return Object.fromEntries(strings);
}

const translatorNote = ({ uid: eid, params }: Command<{ characterId?: string | 0 }>): TranslatorNote => ({
  ...(params.characterId !== undefined && { cid: params.characterId }),
  eid,
});

/** Names of a document's lists of local variables, by kind. */
export const variableLists = {
  number: "numberVariables",
  text: "stringVariables",
  switch: "booleanVariables",
  list: "listVariables",
} as const;

export type LocalVariable = Variable<VariableKind>;

/**
 * Returns the named local variables in `data`: one list for each kind, sorted by index. A list contains each combination
 * of index and name once.
 */
export function collectVariables(data: object): Record<string, LocalVariable[]> {
  const named = [...walkRecords(data)]
    .map(([record]) => record)
    .filter((record): record is LocalVariable => variableKind in record && "name" in record)
    .sort((a, b) => a.index - b.index);
  const lists = Object.entries(variableLists).map(([kind, listName]): [string, LocalVariable[]] => {
    const variables = named.filter((variable) => variable[variableKind] === kind);
    const isFirst = ({ index, name }: LocalVariable, position: number): boolean =>
      variables.findIndex((other) => other.index === index && other.name === name) === position;
    return [listName, variables.filter(isFirst)];
  });
  return Object.fromEntries(lists.filter(([, variables]) => variables.length > 0));
}
