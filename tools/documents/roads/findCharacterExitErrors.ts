import { scriptLine } from "../../../game/builders/command";
import { formatLineError } from "../formatLineError";
import type { StoryGraph, StoryNode } from "./StoryGraph";

/** Figures that are sent off the stage though no road has brought them there. */
export function findCharacterExitErrors({ nodes: moments }: StoryGraph): string[] {
  const present = new Map<StoryNode, ReadonlySet<string>>(moments.map((moment) => [moment, new Set()]));
  const ahead = [...moments];
  for (let moment = ahead.pop(); moment; moment = ahead.pop()) {
    const figures = charactersAfter(moment, present.get(moment)!);
    for (const next of moment.next) {
      const known = present.get(next)!;
      if (figures.every((figure) => known.has(figure))) continue;
      present.set(next, new Set([...known, ...figures]));
      ahead.push(next);
    }
  }
  const exits = moments.filter(
    ({ command }) => command?.id === "vn.CharacterExitScene" && command[scriptLine],
  );
  const right = new Set(
    exits.filter((moment) => present.get(moment)!.has(characterIdOf(moment))).map(({ command }) => command),
  );
  return [...new Set(exits.map(({ command }) => command!))]
    .filter((command) => !right.has(command))
    .map((command) => formatLineError(command[scriptLine]!, "nobody of that name is on stage here"));
}

const characterIdOf = ({ command }: StoryNode): string =>
  (command!.params as { characterId: string }).characterId;

/** Who is on stage behind a command. A new scene has a stage of its own. */
function charactersAfter(moment: StoryNode, before: ReadonlySet<string>): string[] {
  switch (moment.command?.id) {
    case "vn.CharacterJoinScene":
      return [...before, characterIdOf(moment)];
    case "vn.CharacterExitScene":
      return [...before].filter((figure) => figure !== characterIdOf(moment));
    case "vn.ChangeScene":
      return [];
    default:
      return [...before];
  }
}
