import { type Command, scriptLine } from "../../../game/builders/command";
import { globalNumbers } from "../../../game/names/variables";
import { formatLineError } from "../formatLineError";
import { waitsForPlayer } from "./findSuccessors";
import type { StoryGraph, StoryNode } from "./StoryGraph";
import { type InfiniteLoop, type SwitchParams, simulateWithoutInput } from "./simulateWithoutInput";

/**
 * Returns loops that never wait for the player, so that the game would hang. The key of each loop is the command whose
 * line the error quotes.
 */
export function findInfiniteLoops({ nodes }: StoryGraph): ReadonlyMap<Command, InfiniteLoop> {
  const loops = new Map<Command, InfiniteLoop>();
  const reported = new Set<StoryNode>();
  for (const start of nodes) {
    if (!leadsBack(start) || reported.has(start) || !canReturnWithoutInput(start)) continue;
    const loop = simulateWithoutInput({ node: start, switches: {}, callers: [] });
    const last = loop?.nodes.findLast(leadsBack);
    if (!loop || !last || reported.has(last)) continue;
    loops.set(last.command!, loop);
    for (const node of loop.nodes) reported.add(node);
  }
  return loops;
}

/** Whether a line of a script leads to an earlier line or to another scene. Every loop contains such a line. */
const leadsBack = ({ command, scene, index, next: [next] }: StoryNode): boolean =>
  command?.[scriptLine] !== undefined && next !== undefined && (next.scene !== scene || next.index <= index);

/**
 * Whether a route returns to `start` without waiting for the player. Follows both blocks of each condition, even if the
 * switches exclude one of them.
 */
function canReturnWithoutInput(start: StoryNode): boolean {
  const reachable = new Set(start.next);
  // The loop also visits the nodes that it adds.
  for (const { command, next } of reachable)
    if (!command || !waitsForPlayer(command)) for (const node of next) reachable.add(node);
  return reachable.has(start);
}

export function describeInfiniteLoop(last: Command, { nodes, switches }: InfiniteLoop): string {
  const variables = nodes.flatMap(
    ({ command }) => (command?.params as SwitchParams | undefined)?.variable ?? [],
  );
  const conditions = Object.entries(globalNumbers.switch)
    .filter(([, number]) => variables.some(({ index }) => index === number))
    .map(([name, number]) => `"${name}" is ${switches[number] ? "on" : "off"}`);
  const when = conditions.length > 0 ? ` while ${conditions.join(" and ")}` : "";
  return formatLineError(
    last[scriptLine]!,
    `infinite loop${when}: the story repeats without a message or a menu; write one of them directly above this line`,
  );
}
