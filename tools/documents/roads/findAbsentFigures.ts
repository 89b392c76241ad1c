/*
 * Passes sets of figures forward along the roads until no set grows, so each moment ends up with
 * those that may be on stage before its command. An exit is told if its figure is missing from
 * that set, which means that no road brings it there.
 */
import { scriptLine } from "../../../game/builders/command";
import { tellLine } from "../tellLine";
import type { Moment, Roads } from "./Roads";

/** Figures that are sent off the stage though no road has brought them there. */
export function findAbsentFigures({ moments }: Roads): string[] {
  const present = new Map<Moment, ReadonlySet<string>>(moments.map((moment) => [moment, new Set()]));
  // All moments must be here from the start: an empty set adds nothing to the next one, so a join
  // further on would otherwise not be visited.
  const ahead = [...moments];
  for (let moment = ahead.pop(); moment; moment = ahead.pop()) {
    const figures = afterwards(moment, present.get(moment)!);
    for (const next of moment.next) {
      const known = present.get(next)!;
      // Sets only grow, so circles come to rest. If A is known and A and B arrive, the next moment
      // is visited again; if only A arrives, it is not.
      if (figures.every((figure) => known.has(figure))) continue;
      present.set(next, new Set([...known, ...figures]));
      ahead.push(next);
    }
  }
  const exits = moments.filter(
    ({ command }) => command?.id === "vn.CharacterExitScene" && command[scriptLine],
  );
  const right = new Set(
    exits.filter((moment) => present.get(moment)!.has(figureOf(moment))).map(({ command }) => command),
  );
  return [...new Set(exits.map(({ command }) => command!))]
    .filter((command) => !right.has(command))
    .map((command) => tellLine(command[scriptLine]!, "nobody of that name is on stage here"));
}

const figureOf = ({ command }: Moment): string => (command!.params as { characterId: string }).characterId;

/** Who is on stage behind a command. A new scene has a stage of its own. */
function afterwards(moment: Moment, before: ReadonlySet<string>): string[] {
  switch (moment.command?.id) {
    case "vn.CharacterJoinScene":
      return [...before, figureOf(moment)];
    case "vn.CharacterExitScene":
      return [...before].filter((figure) => figure !== figureOf(moment));
    case "vn.ChangeScene":
      return [];
    default:
      return [...before];
  }
}
