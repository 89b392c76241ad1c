import type { Command } from "../../../game/builders/command";
import { waitsForPlayer } from "./findSuccessors";
import type { StoryNode } from "./StoryGraph";

/** States of switches, by the numbers of the switches. The state of a missing switch is unknown. */
type Switches = Readonly<Record<number, boolean>>;

interface SimulationState {
  readonly node: StoryNode;
  readonly switches: Switches;
  /** Call stack: the commands that called the current scene and its callers, innermost call last. */
  readonly callers: readonly StoryNode[];
}

export interface InfiniteLoop {
  readonly nodes: readonly StoryNode[];
  readonly switches: Switches;
}

/** Parameters of the commands for [if …] and [switch …]. */
export interface SwitchParams {
  /** Switch that an [if …] checks. */
  readonly variable?: { readonly index: number };
  readonly switchValue?: number;
  /** Switch that a story script turns on or off with [switch …]. */
  readonly targetVariable?: { readonly index: number };
  readonly value?: number;
}

/**
 * Simulates the story from `state` until it waits for the player. Returns an infinite loop if the story comes back to
 * its first node instead. If the state of a switch is unknown, tries both.
 * @param visited Earlier states of the same simulation
 */
export function simulateWithoutInput(
  state: SimulationState,
  visited: readonly SimulationState[] = [],
): InfiniteLoop | undefined {
  const { node, switches, callers } = state;
  const { command, next } = node;
  const loopStart = visited.findIndex((earlier) => isSameState(earlier, state));
  if (loopStart >= 0) {
    const nodes = visited.slice(loopStart).map((earlier) => earlier.node);
    return nodes.includes(visited[0]!.node) ? { nodes, switches } : undefined;
  }
  if (!command) {
    const caller = callers.at(-1);
    if (!caller) return undefined;
    // Forgets the states inside the called scene, because a scene that is called twice is not a loop.
    const visitedOutside = visited.filter((earlier) => earlier.callers.length < callers.length);
    const afterCall = caller.scene.nodes[caller.index + 1]!;
    return simulateWithoutInput({ node: afterCall, switches, callers: callers.slice(0, -1) }, visitedOutside);
  }
  if (waitsForPlayer(command) || next.length === 0) return undefined;

  const simulateBranch = (branch: number, changes: Switches): InfiniteLoop | undefined =>
    simulateWithoutInput(
      { node: next[branch]!, switches: { ...switches, ...changes }, callers: callersAfter(state, command) },
      [...visited, state],
    );
  const { variable, switchValue, targetVariable, value } = command.params as SwitchParams;
  if (targetVariable) return simulateBranch(0, { [targetVariable.index]: value === 1 });
  if (!variable) return simulateBranch(0, {});
  for (const isOn of [true, false]) {
    if (switches[variable.index] === !isOn) continue;
    const loop = simulateBranch(isOn === (switchValue === 1) ? 0 : 1, { [variable.index]: isOn });
    if (loop) return loop;
  }
  return undefined;
}

const isSameState = (a: SimulationState, b: SimulationState): boolean =>
  a.node === b.node && JSON.stringify(a.switches) === JSON.stringify(b.switches);

/** Returns the call stack after a command. A change of scene clears it. */
function callersAfter({ node, callers }: SimulationState, { id }: Command): readonly StoryNode[] {
  if (id === "vn.ChangeScene") return [];
  return id === "vn.CallScene" ? [...callers, node] : callers;
}
