import { GameNotifier } from "../../engine/platform/GameNotifier";
import type { Command } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";

/** For commands that the hosting service does not hear about. */
export const quietly = { notifies: false };

/** Makes the handler of a command that looks for an object and changes it; without one it does nothing. */
export function objectCommand<Finding, Changing, Target>(
  find: (interpreter: Component_CommandInterpreter, params: Finding) => Target | null | undefined,
  change: (interpreter: Component_CommandInterpreter, object: Target, params: Changing) => void,
  { notifies = true } = {},
): (this: Command<Finding & Changing>) => void {
  return function () {
    const { interpreter, params } = this;
    const object = find(interpreter, params);
    if (!object) return;
    change(interpreter, object, params);
    if (notifies) GameNotifier.postMinorChange();
  };
}
