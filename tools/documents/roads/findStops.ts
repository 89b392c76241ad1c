import { type Command, scriptLine } from "../../../game/words/command";
import type { GameDocument } from "../../../game/words/document";
import { tellLine } from "../tellLine";
import { LastWords } from "./LastWords";
import { endOf, type Roads } from "./Roads";

/** Roads that just stop: the player sits before a picture that answers no tap. */
export function findStops(documents: readonly GameDocument[], roads: Roads): string[] {
  const stops = [...roads.scenes.values()].filter((scene) => endOf(scene) && scene.farewells.length > 0);
  if (stops.length === 0) return [];
  const lastWords = new LastWords(documents, roads);
  return stops.flatMap((scene) => tellStop(scene.commands, lastWords.of(endOf(scene)!)));
}

function tellStop(commands: readonly Command[], [words, ...others]: readonly Command[]): string[] {
  const lines = commands.flatMap((command) => command[scriptLine] ?? []);
  const wayBack = lines.find(({ text }) => /^\[\s*return\b/.test(text));
  if (wayBack)
    return [tellLine(wayBack, "a road comes here by [change], so no scene waits to be returned to")];
  const line = words?.[scriptLine];
  if (!line) return [];
  if (commands.length === 0)
    return [tellLine(line, "behind this line the road leads into a scene without a word")];
  if (others.length === 0)
    return [tellLine(line, "a road stops behind this line; [ending] belongs below it, or a way on")];
  return [
    tellLine(
      lines.at(-1)!,
      "roads meet here and stop; a way on belongs below this, or [ending] below the last line of each",
    ),
  ];
}
