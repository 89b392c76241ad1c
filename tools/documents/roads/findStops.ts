import { storySceneName } from "../../../game/names/scenes";
import { type Command, scriptLine } from "../../../game/words/command";
import { tellLine } from "../tellLine";
import { endOf, findEarlier, type Moment, type PlayedScene, type Roads } from "./Roads";

/** Roads that just stop: the player sits before a picture that answers no tap. */
export function findStops({ scenes, moments }: Roads): string[] {
  const earlier = findEarlier(moments);
  return [...scenes.values()].flatMap((scene) => {
    const end = endOf(scene);
    return end && scene.farewells.length > 0 && !isScreen(scene)
      ? [tellStop(scene, findLast(end, earlier))]
      : [];
  });
}

/** One of the game's menus, whose buttons work at its end too. */
const isScreen = ({ commands }: PlayedScene): boolean =>
  commands.length > 0 && !commands.some((command) => command[scriptLine]);

/** What may be played last before an end: in that scene, or in one that is played there and comes back. */
function findLast(end: Moment, earlier: ReadonlyMap<Moment, readonly Moment[]>): Command[] {
  const last = new Set<Command>();
  // The set grows meanwhile.
  const ends = new Set([end]);
  for (const later of ends) {
    for (const moment of earlier.get(later)!) {
      if (moment.command) last.add(moment.command);
      else ends.add(moment);
    }
  }
  return [...last];
}

function tellStop(scene: PlayedScene, [last, ...others]: readonly Command[]): string {
  const lines = scene.commands.flatMap((command) => command[scriptLine] ?? []);
  const wayBack = lines.find(({ text }) => /^\[\s*return\b/.test(text));
  if (wayBack) return tellLine(wayBack, "a road comes here by [change], so no scene waits to be returned to");
  const only = others.length === 0 ? last?.[scriptLine] : undefined;
  if (scene.commands.length === 0)
    return tellLine(
      only ?? { place: "game/story", text: "" },
      `a road leads to "${storySceneName(scene)}", in which nothing is written`,
    );
  if (only) return tellLine(only, "a road stops here; [ending] belongs below its last message, or a way on");
  return tellLine(
    lines.at(-1)!,
    "roads meet here and stop; a way on belongs below this, or [ending] below the last message of each",
  );
}
