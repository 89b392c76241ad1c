import { type Command, scriptLine } from "../../game/builders/command";
import { globalNumbers, type Variable, type VariableKind, variableKind } from "../../game/names/variables";
import { formatLineError } from "./formatLineError";

/** Two variables of one number would be one and the same. */
export function findVariableErrors(
  kinds: Readonly<Record<string, Readonly<Record<string, number>>>> = globalNumbers,
): string[] {
  return Object.entries(kinds).flatMap(([kind, numbers]) => {
    const next = Math.max(...Object.values(numbers)) + 1;
    return Object.entries(numbers).flatMap(([name, number], place, all) => {
      const [first] = all.slice(0, place).find(([, other]) => other === number) ?? [];
      if (first === undefined) return [];
      return [
        `game/names/variables.ts: the ${kind} "${name}" has the number of "${first}"; the next free one is ${next}`,
      ];
    });
  });
}

/** A command sets its variable, and the buttons of an image map flip theirs. */
interface SettingParams {
  readonly targetVariable?: Variable<VariableKind>;
  readonly hotspots?: readonly { readonly data: { readonly switch?: Variable<"switch"> } }[];
}

/** Scripts that ask for a switch that nothing ever sets: the answer would always be the same. */
export function findUnsetSwitchErrors(commands: readonly Command[]): string[] {
  const set = commands.flatMap(({ params }) => {
    const { targetVariable, hotspots = [] } = params as SettingParams;
    return [targetVariable, ...hotspots.map(({ data }) => data.switch)].flatMap((variable) => variable ?? []);
  });
  return commands.flatMap(({ params, [scriptLine]: line }) => {
    const { variable } = params as { variable?: Variable<VariableKind> };
    if (!line || !variable || set.some((other) => isSameVariable(other, variable))) return [];
    return [formatLineError(line, "nothing ever sets this switch; [switch …] does, with the same name")];
  });
}

const isSameVariable = (a: Variable<VariableKind>, b: Variable<VariableKind>): boolean =>
  a.scope === b.scope && a.index === b.index && a[variableKind] === b[variableKind];
