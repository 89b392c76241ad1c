/*
 * Finds variables of one kind that share a number, and returns a message for each one after the
 * first.
 */
import { globalNumbers } from "../../game/names/variables";

/** Two variables of one number would be one and the same. */
export function variableFaults(
  kinds: Readonly<Record<string, Readonly<Record<string, number>>>> = globalNumbers,
): string[] {
  return Object.entries(kinds).flatMap(([kind, numbers]) => {
    const next = Math.max(...Object.values(numbers)) + 1;
    return Object.entries(numbers).flatMap(([name, number], place, all) => {
      // Only earlier entries are searched: with a = 1, b = 2 and c = 1, c is reported as a
      // duplicate of a, and 3 is offered.
      const [first] = all.slice(0, place).find(([, other]) => other === number) ?? [];
      if (first === undefined) return [];
      return [
        `game/names/variables.ts: the ${kind} "${name}" has the number of "${first}"; the next free one is ${next}`,
      ];
    });
  });
}
