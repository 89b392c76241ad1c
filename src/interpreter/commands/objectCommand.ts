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

/** Option of `objectCommand` for commands that do not notify the web service that hosts the game. */
export const withoutNotification = { notifies: false };

/** Returns a command handler that finds an object and changes it. Without an object, the command does nothing. */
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

/** Interpreter methods that need only an object and the command's parameters. */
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

/** Returns a function that calls an interpreter method by its name, so that host pages can replace the method. */
export function interpreterMethod<Name extends ObjectMethod>(
  name: Name,
): Change<StageObject, Parameters<Component_CommandObjects[Name]>[1]> {
  return (interpreter, object, params) => interpreter[name](object, params as never);
}

/** Moves a picture, a text or a video. The commands for all three have the new position in `params.picture`. */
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
