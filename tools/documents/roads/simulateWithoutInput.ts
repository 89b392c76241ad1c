import type { Command } from "../../../game/builders/command";
import { waitsForPlayer } from "./findSuccessors";
import type { StoryNode } from "./StoryGraph";

/** By their numbers. What is missing may be on or off. */
type Switches = Readonly<Record<number, boolean>>;

interface SimulationState {
  readonly node: StoryNode;
  readonly switches: Switches;
  /** What called the scenes that are played. */
  readonly callers: readonly StoryNode[];
}

export interface InfiniteLoop {
  readonly nodes: readonly StoryNode[];
  readonly switches: Switches;
}

/** The parameters of an [if] and of a [switch]. */
export interface SwitchParams {
  readonly variable?: { readonly index: number };
  readonly switchValue?: number;
  readonly targetVariable?: { readonly index: number };
  readonly value?: number;
}

/** Goes on from a line of a script as the game does. Gives the circle in which it would come back there without a word. */
export function simulateWithoutInput(
  step: SimulationState,
  played: readonly SimulationState[] = [],
): InfiniteLoop | undefined {
  const { node: moment, switches, callers } = step;
  const { command, next } = moment;
  const first = played.findIndex((earlier) => isSameState(earlier, step));
  if (first >= 0) {
    const moments = played.slice(first).map((earlier) => earlier.node);
    return moments.includes(played[0]!.node) ? { nodes: moments, switches } : undefined;
  }
  if (!command) {
    const caller = callers.at(-1);
    if (!caller) return undefined;
    // What is called once more is no circle.
    const outside = played.filter((earlier) => earlier.callers.length < callers.length);
    const behind = caller.scene.nodes[caller.index + 1]!;
    return simulateWithoutInput({ node: behind, switches, callers: callers.slice(0, -1) }, outside);
  }
  if (waitsForPlayer(command) || next.length === 0) return undefined;

  const goOn = (way: number, known: Switches): InfiniteLoop | undefined =>
    simulateWithoutInput(
      { node: next[way]!, switches: { ...switches, ...known }, callers: callersAfter(step, command) },
      [...played, step],
    );
  const { variable, switchValue, targetVariable, value } = command.params as SwitchParams;
  if (targetVariable) return goOn(0, { [targetVariable.index]: value === 1 });
  if (!variable) return goOn(0, {});
  for (const isOn of [true, false]) {
    if (switches[variable.index] === !isOn) continue;
    const circle = goOn(isOn === (switchValue === 1) ? 0 : 1, { [variable.index]: isOn });
    if (circle) return circle;
  }
  return undefined;
}

const isSameState = (a: SimulationState, b: SimulationState): boolean =>
  a.node === b.node && JSON.stringify(a.switches) === JSON.stringify(b.switches);

function callersAfter({ node: moment, callers }: SimulationState, { id }: Command): readonly StoryNode[] {
  if (id === "vn.ChangeScene") return [];
  return id === "vn.CallScene" ? [...callers, moment] : callers;
}
