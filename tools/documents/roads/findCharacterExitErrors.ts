import { scriptLine } from "../../../game/builders/command";
import { formatLineError } from "../formatLineError";
import type { StoryGraph, StoryNode } from "./StoryGraph";

/** Returns an error for each [exit …] whose character cannot be on the stage at that point. */
export function findCharacterExitErrors({ nodes }: StoryGraph): string[] {
  /** For each node, the ids of all characters that may be on the stage before its command runs. */
  const present = new Map<StoryNode, ReadonlySet<string>>(nodes.map((node) => [node, new Set()]));
  const queue = [...nodes];
  for (let node = queue.pop(); node; node = queue.pop()) {
    const characters = charactersAfter(node, present.get(node)!);
    for (const next of node.next) {
      const known = present.get(next)!;
      if (characters.every((character) => known.has(character))) continue;
      present.set(next, new Set([...known, ...characters]));
      queue.push(next);
    }
  }
  const exits = nodes.filter(({ command }) => command?.id === "vn.CharacterExitScene" && command[scriptLine]);
  const valid = new Set(
    exits.filter((node) => present.get(node)!.has(characterIdOf(node))).map(({ command }) => command),
  );
  return [...new Set(exits.map(({ command }) => command!))]
    .filter((command) => !valid.has(command))
    .map((command) =>
      formatLineError(
        command[scriptLine]!,
        "this character is not on the stage; remove this line, or write [join …] above it",
      ),
    );
}

const characterIdOf = ({ command }: StoryNode): string =>
  (command!.params as { characterId: string }).characterId;

/** Returns the ids of the characters on the stage after a command. `before` contains the ids before the command. */
function charactersAfter(node: StoryNode, before: ReadonlySet<string>): string[] {
  switch (node.command?.id) {
    case "vn.CharacterJoinScene":
      return [...before, characterIdOf(node)];
    case "vn.CharacterExitScene":
      return [...before].filter((character) => character !== characterIdOf(node));
    case "vn.ChangeScene":
      return [];
    default:
      return [...before];
  }
}
