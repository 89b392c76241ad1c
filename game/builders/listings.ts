import { kindOf, type Variable, type VariableKind } from "../names/variables";
import type { Command } from "./command";
import type { LocalizableText } from "./look";

// What a document lists beside its content.

/** Every record inside some data, with the command that it belongs to. */
function* recordsIn(data: object, command?: Command): Generator<[record: object, command?: Command]> {
  yield [data, command];
  const inside = "indent" in data ? (data as Command) : command;
  for (const value of Object.values(data))
    if (value && typeof value === "object") yield* recordsIn(value, inside);
}

/** Tells translators who says a text (`cid`, a character's uid) and in which command (`eid`). */
interface TextNote {
  readonly cid?: string | 0;
  readonly eid?: string;
}

/** All texts for translators, by their ids. */
export function stringsIn(data: object): Record<string, { t: string; d: TextNote | null }> {
  const strings = [...recordsIn(data)].flatMap(([record, command]) => {
    if (!("lcId" in record)) return [];
    const { lcId, defaultText: t } = record as LocalizableText;
    return [[lcId, { t, d: command ? noteOf(command) : null }]];
  });
  return Object.fromEntries(strings);
}

const noteOf = ({ uid: eid, params }: Command<{ characterId?: string | 0 }>): TextNote => ({
  ...(params.characterId !== undefined && { cid: params.characterId }),
  eid,
});

const listNames = {
  number: "numberVariables",
  text: "stringVariables",
  switch: "booleanVariables",
  list: "listVariables",
} as const;

type LocalVariable = Variable<VariableKind>;

/** The local variables that have a name, by kind and in their order. */
export function variablesIn(data: object): Record<string, LocalVariable[]> {
  const named = [...recordsIn(data)]
    .map(([record]) => record)
    .filter((record): record is LocalVariable => kindOf in record && "name" in record)
    .sort((a, b) => a.index - b.index);
  const lists = Object.entries(listNames).map(([kind, listName]): [string, LocalVariable[]] => {
    const variables = named.filter((variable) => variable[kindOf] === kind);
    return [listName, variables.filter(({ index }, place) => index !== variables[place - 1]?.index)];
  });
  return Object.fromEntries(lists.filter(([, variables]) => variables.length > 0));
}
