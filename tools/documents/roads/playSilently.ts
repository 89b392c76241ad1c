import type { Command } from "../../../game/builders/command";
import type { Moment } from "./Roads";
import { asksPlayer } from "./waysOn";

/** By their numbers. What is missing may be on or off. */
type Switches = Readonly<Record<number, boolean>>;

interface Step {
  readonly moment: Moment;
  readonly switches: Switches;
  /** What called the scenes that are played. */
  readonly callers: readonly Moment[];
}

export interface SilentCircle {
  readonly moments: readonly Moment[];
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
export function playSilently(step: Step, played: readonly Step[] = []): SilentCircle | undefined {
  const { moment, switches, callers } = step;
  const { command, next } = moment;
  const first = played.findIndex((earlier) => isSame(earlier, step));
  if (first >= 0) {
    const moments = played.slice(first).map((earlier) => earlier.moment);
    return moments.includes(played[0]!.moment) ? { moments, switches } : undefined;
  }
  if (!command) {
    const caller = callers.at(-1);
    if (!caller) return undefined;
    // What is called once more is no circle.
    const outside = played.filter((earlier) => earlier.callers.length < callers.length);
    const behind = caller.scene.moments[caller.place + 1]!;
    return playSilently({ moment: behind, switches, callers: callers.slice(0, -1) }, outside);
  }
  if (asksPlayer(command) || next.length === 0) return undefined;

  const goOn = (way: number, known: Switches): SilentCircle | undefined =>
    playSilently(
      { moment: next[way]!, switches: { ...switches, ...known }, callers: callersBehind(step, command) },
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

const isSame = (a: Step, b: Step): boolean =>
  a.moment === b.moment && JSON.stringify(a.switches) === JSON.stringify(b.switches);

function callersBehind({ moment, callers }: Step, { id }: Command): readonly Moment[] {
  if (id === "vn.ChangeScene") return [];
  return id === "vn.CallScene" ? [...callers, moment] : callers;
}
