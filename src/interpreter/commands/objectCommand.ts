import { GameNotifier } from "../../engine/platform/GameNotifier";
import type { Command } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Component_CommandObjects } from "../Component_CommandObjects";
import type { StageObject } from "./changeParams";
import type { PlacementParams, PositionParams } from "./placing";

type Change<Target, Params> = (
  interpreter: Component_CommandInterpreter,
  object: Target,
  params: Params,
) => void;

/** For commands that the hosting service does not hear about. */
export const withoutNotification = { notifies: false };

/** Makes the handler of a command that looks for an object and changes it; without one it does nothing. */
export function objectCommand<Finding, Changing, Target>(
  find: (interpreter: Component_CommandInterpreter, params: Finding) => Target | null | undefined,
  change: Change<Target, Changing>,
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

/** What the interpreter does with an object by the parameters alone. */
type ObjectMethod =
  | "blendObject"
  | "cropObject"
  | "eraseObject"
  | "flashObject"
  | "maskObject"
  | "objectEffect"
  | "objectMotionBlur"
  | "rotateObject"
  | "shakeObject"
  | "tintObject"
  | "zoomObject";

/** Has the interpreter do it. By name, so that a page may put another operation in its place. */
export function interpreterMethod<Name extends ObjectMethod>(
  name: Name,
): Change<StageObject, Parameters<Component_CommandObjects[Name]>[1]> {
  return (interpreter, object, params) => interpreter[name](object, params as never);
}

/** Pictures, texts and videos keep their new position in a record of its own. */
export const moveToPosition: Change<
  StageObject,
  PlacementParams & { picture?: { position?: PositionParams } }
> = (interpreter, object, params) => interpreter.moveObject(object, params.picture?.position, params);

type PathMoving = Parameters<Component_CommandObjects["moveObjectPath"]>;

export const moveAlongPath: Change<StageObject, PathMoving[2] & { path: PathMoving[1] }> = (
  interpreter,
  object,
  params,
) => interpreter.moveObjectPath(object, params.path, params);
