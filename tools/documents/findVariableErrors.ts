import { type LocalVariable, variableLists } from "../../game/builders/collectDeclarations";
import { type Command, scriptLine } from "../../game/builders/command";
import type { GameDocument } from "../../game/builders/document";
import { globalNumbers, type Variable, type VariableKind, variableKind } from "../../game/names/variables";
import { formatLineError } from "./formatLineError";

/**
 * Returns an error for each variable that has the same number as an earlier one, because both would share one value.
 */
export function findVariableErrors(
  kinds: Readonly<Record<string, Readonly<Record<string, number>>>> = globalNumbers,
): string[] {
  return Object.entries(kinds).flatMap(([kind, numbers]) => {
    const next = Math.max(...Object.values(numbers)) + 1;
    return Object.entries(numbers).flatMap(([name, number], index, all) => {
      const [first] = all.slice(0, index).find(([, other]) => other === number) ?? [];
      if (first === undefined) return [];
      return [
        `game/names/variables.ts: the ${kind} "${name}" has the same number as "${first}"; use ${next} instead`,
      ];
    });
  });
}

/**
 * Returns an error for each local variable of a document that has the same number as another one with a different name,
 * because both would share one value.
 */
export function findLocalVariableErrors({ items }: GameDocument): string[] {
  const lists = { ...items, ...(items.data as object | undefined) } as Record<string, unknown>;
  return Object.entries(variableLists).flatMap(([kind, listName]) => {
    const variables = (lists[listName] ?? []) as LocalVariable[];
    return variables.flatMap(({ index, name }, position) => {
      const previous = variables[position - 1];
      if (previous?.index !== index) return [];
      return [
        `the local ${kind} "${name}" has the same number as "${previous.name}"; use another number instead of ${index}`,
      ];
    });
  });
}

/** Parameters of commands that change variables. Buttons of an image map (`hotspots`) can toggle boolean variables. */
interface SettingParams {
  readonly targetVariable?: Variable<VariableKind>;
  readonly hotspots?: readonly { readonly data: { readonly switch?: Variable<"switch"> } }[];
}

/** Returns an error for each [if …] whose switch never changes, because its result would always be the same. */
export function findUnsetSwitchErrors(commands: readonly Command[]): string[] {
  const set = commands.flatMap(({ params }) => {
    const { targetVariable, hotspots = [] } = params as SettingParams;
    return [targetVariable, ...hotspots.map(({ data }) => data.switch)].flatMap((variable) => variable ?? []);
  });
  return commands.flatMap(({ params, [scriptLine]: line }) => {
    const { variable } = params as { variable?: Variable<VariableKind> };
    if (!line || !variable || set.some((other) => isSameVariable(other, variable))) return [];
    return [
      formatLineError(
        line,
        "this switch never changes; write [switch …] with the same name in a scene, or correct the name",
      ),
    ];
  });
}

const isSameVariable = (a: Variable<VariableKind>, b: Variable<VariableKind>): boolean =>
  a.scope === b.scope && a.index === b.index && a[variableKind] === b[variableKind];
