/*
 * Lets commands call, stop and resume common events. A call goes through the interpreter, which
 * receives the id and the arguments. The commands for stopping and resuming share one lookup by id
 * and then act on the behavior of the event found.
 */
import type { Object_CommonEvent } from "../../objects/Object_CommonEvent";
import { isVariableReference, type VariableReference } from "../../runtime/VariableStore";
import { GameManager } from "../../services";
import type { Command } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";
import type { CallParameters } from "../Component_CommonEventBehavior";
import { objectCommand, withoutNotification } from "./objectCommand";

interface CallCommonEventParams {
  /** Id or index of the common event, or a text variable that holds the id. */
  commonEventId: string | number | VariableReference;
  /**
   * Passed on as given for a fixed id. For an id from a variable, only the first entry of `values`
   * is used.
   */
  parameters?: CallParameters;
}

/**
 * Calls a common event. If `commonEventId` is a variable, the first value of `parameters` is a list variable with the
 * arguments.
 */
function commandCallCommonEvent(this: Command<CallCommonEventParams>): void {
  const { interpreter, params } = this;
  const { commonEventId } = params;
  if (isVariableReference(commonEventId)) {
    // The cast hides that this may be undefined, which happens if the command has no parameters or
    // an empty `values`.
    const items = interpreter.listObjectOf(params.parameters?.values?.[0] as VariableReference);
    // The items of the list become the arguments themselves, so a list of three items calls the
    // event with three values.
    interpreter.callCommonEvent(interpreter.stringValueOf(commonEventId), { values: items });
  } else {
    interpreter.callCommonEvent(commonEventId, params.parameters);
  }
}

interface CommonEventParams {
  commonEventId: Value<string>;
}

/**
 * Resolves the id when the command runs, so a variable can select a different event each time.
 */
const findCommonEvent = (
  interpreter: Component_CommandInterpreter,
  { commonEventId }: CommonEventParams,
): Object_CommonEvent | null => GameManager.findCommonEvent(interpreter.stringValueOf(commonEventId));

export const commonEventCommands = {
  "gs.CallCommonEvent": commandCallCommonEvent,
  "gs.EndCommonEvent": objectCommand(
    findCommonEvent,
    (_interpreter, { behavior }) => behavior.stop(),
    withoutNotification,
  ),
  "gs.ResumeCommonEvent": objectCommand(
    findCommonEvent,
    (_interpreter, { behavior }) => behavior.resume(),
    withoutNotification,
  ),
};
