import { type Command, scriptLine } from "../../../game/builders/command";
import { globalNumbers } from "../../../game/names/variables";
import { formatLineError } from "../formatLineError";
import { waitsForPlayer } from "./findSuccessors";
import type { StoryGraph, StoryNode } from "./StoryGraph";
import { type InfiniteLoop, type SwitchParams, simulateWithoutInput } from "./simulateWithoutInput";

/** Circles in which no word comes, by the commands that lead back: the game would stand still. */
export function findInfiniteLoops({ nodes: moments }: StoryGraph): ReadonlyMap<Command, InfiniteLoop> {
  const circles = new Map<Command, InfiniteLoop>();
  const told = new Set<StoryNode>();
  for (const start of moments) {
    if (!leadsBack(start) || told.has(start) || !canReturnWithoutInput(start)) continue;
    const circle = simulateWithoutInput({ node: start, switches: {}, callers: [] });
    const last = circle?.nodes.findLast(leadsBack);
    if (!circle || !last || told.has(last)) continue;
    circles.set(last.command!, circle);
    for (const moment of circle.nodes) told.add(moment);
  }
  return circles;
}

const leadsBack = ({ command, scene, index: place, next: [next] }: StoryNode): boolean =>
  command?.[scriptLine] !== undefined && next !== undefined && (next.scene !== scene || next.index <= place);

/** Whether some road leads there again before the next word. */
function canReturnWithoutInput(start: StoryNode): boolean {
  const ahead = new Set(start.next);
  // The set grows meanwhile.
  for (const { command, next } of ahead)
    if (!command || !waitsForPlayer(command)) for (const moment of next) ahead.add(moment);
  return ahead.has(start);
}

export function describeInfiniteLoop(last: Command, { nodes: moments, switches }: InfiniteLoop): string {
  const asked = moments.flatMap(
    ({ command }) => (command?.params as SwitchParams | undefined)?.variable ?? [],
  );
  const conditions = Object.entries(globalNumbers.switch)
    .filter(([, number]) => asked.some(({ index }) => index === number))
    .map(([name, number]) => `"${name}" is ${switches[number] ? "on" : "off"}`);
  const when = conditions.length > 0 ? `while ${conditions.join(" and ")}, ` : "";
  return formatLineError(
    last[scriptLine]!,
    `${when}this leads round in a circle without a word; a message or a menu belongs on the way`,
  );
}
