/*
 * Implements the commands that bring characters onto the stage, animate them, change their
 * expression and remove them. Most handlers are built by `objectCommand` from `findFigure` and a
 * function that acts on the figure found, while joining and leaving have handlers of their own.
 * Joining prepares a new object completely before `showFigure` adds it to the scene and starts its
 * entrance. A character that is leaving remains among the scene's characters for a while, so
 * lookups must tell it from one that stays. The exported functions take any `CharacterObject`, not
 * only an `Object_Character`.
 */
import { GameNotifier } from "../../engine/platform/GameNotifier";
import { Object_Character } from "../../objects/Object_Character";
import type { CharacterObject } from "../../objects/stageKinds";
import { GameManager, RecordManager, ResourceManager } from "../../services";
import { type Command, type Flag, isLocked } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";
import { type AnimationParams, type MotionBlurParams, toMotionBlur } from "./changeParams";
import { defaultsCommand } from "./defaultsCommand";
import { interpreterMethod, moveAlongPath, objectCommand, withoutNotification } from "./objectCommand";
import {
  type ArrangementParams,
  alignZoomedCorner,
  arrangeObject,
  fixOnScreenIfRequested,
  moveToPosition,
  type PlacementParams,
  type PositionParams,
} from "./placing";
import {
  appearDefaults,
  disappearDefaults,
  type TransitionParams,
  transitionOf,
  withDefaults,
} from "./transitions";

export interface FigureParams {
  characterId: Value<string>;
}

/** Returns the object that shows a character. Prefers an object that is not leaving the stage. */
export function findFigure(
  interpreter: Component_CommandInterpreter,
  { characterId }: FigureParams,
): CharacterObject | null {
  const id = interpreter.stringValueOf(characterId);
  // The list can have empty entries, hence the optional access. Several figures can match one id,
  // because a character may join again while its former object is still leaving.
  const figures = interpreter.scene.characters.filter((figure) => figure?.rid === id && !figure.disposed);
  // With one leaving and one newly joined figure, the new one is returned. A leaving figure is
  // returned only if there is no other, and null if none matches.
  return figures.find((figure) => !figure?.isLeaving) ?? figures[0] ?? null;
}

/** Whether a character is on the stage and not leaving. A leaving character can join again. */
export const isCharacterOnStage = (
  interpreter: Component_CommandInterpreter,
  params: FigureParams,
): boolean => findFigure(interpreter, params)?.isLeaving === false;

export interface FigureEntranceParams extends FigureParams, ArrangementParams, TransitionParams {
  motionBlur?: MotionBlurParams;
}

interface CharacterJoinParams extends FigureEntranceParams {
  /** Id of the expression to show. If missing, the character's default expression is shown. */
  expressionId?: string | null;
  /**
   * Flip, angle and zoom are read only with `DIRECT_PLACEMENT`. For other position types they are
   * ignored here.
   */
  position?: PositionParams & { horizontalFlip?: Flag; angle?: number; data?: { zoom?: number } };
}

/**
 * The `positionType` for which the command's own `position` supplies flip, angle and zoom.
 */
const DIRECT_PLACEMENT = 1;
export const FIGURE_Z_INDEX = 200;

/** Adds a character to the stage, unless it is already there. */
function commandCharacterJoinScene(this: Command<CharacterJoinParams>): void {
  const { interpreter, params } = this;
  const record = RecordManager.characters[interpreter.stringValueOf(params.characterId)];
  // An unknown id or a character already on stage ends the command at once, without waiting or
  // posting a change. A leaving character passes this check and gets a second object.
  if (!record || isCharacterOnStage(interpreter, params)) return;
  const defaults = GameManager.defaults.character;
  const character = new Object_Character(record);
  // `||` rather than `??`, so that an empty id also selects the default expression.
  character.expressionId = params.expressionId || record.defaultExpressionId;
  if (params.positionType === DIRECT_PLACEMENT) {
    const { horizontalFlip, angle, data } = params.position ?? {};
    character.mirror = Boolean(horizontalFlip);
    character.angle = angle ?? 0;
    // A zoom of 0 counts as missing and becomes 1, so the character cannot be scaled to nothing.
    // Both axes get the same factor.
    character.zoom.set(data?.zoom || 1, data?.zoom || 1);
  }
  arrangeObject(interpreter, character, params, defaults, FIGURE_Z_INDEX);
  // The name of the first idle image. It is undefined if the expression, its idle list's first
  // entry or the resource is missing, and the alignment below is then skipped for lack of a
  // bitmap.
  const face = character.expression?.idle[0]?.resource?.name;
  if (params.origin === 1 && face) {
    alignZoomedCorner(character, ResourceManager.getBitmap(`Graphics/Characters/${face}`));
  }
  character.setup();
  character.update();
  // Must come before `showFigure`, which starts the entrance from the position the character has
  // by then.
  moveToPosition(interpreter, character, params);
  // The lock on `enabled` decides for all motion blur settings: they come either entirely from the
  // defaults or entirely from the command.
  const motionBlur = isLocked(params, "motionBlur.enabled") ? defaults.motionBlur : params.motionBlur;
  // Passes a copy with the chosen motion blur, so that the params of the command itself stay
  // unchanged and the choice is made anew on each run.
  showFigure(interpreter, character, { ...params, motionBlur }, defaults);
}

/** Adds the object of a character to the stage, at its current position, and starts its entrance animation. */
export function showFigure(
  interpreter: Component_CommandInterpreter,
  figure: CharacterObject,
  params: FigureEntranceParams,
  defaults: Parameters<typeof appearDefaults>[0],
): void {
  const entrance = withDefaults(params, appearDefaults(defaults));
  // Missing settings become a record with `enabled` false, so the scene gets a definite value
  // instead of undefined.
  const motionBlur = toMotionBlur(params.motionBlur);
  interpreter.scene.behavior.addCharacter(figure, false, {
    ...transitionOf(interpreter, entrance),
    motionBlur,
  });
  fixOnScreenIfRequested(figure, params.viewport);
  // Waits with the merged settings, not the raw params, so that the wait follows the same values
  // as the animation.
  interpreter.waitForCompletion(figure, entrance);
  GameNotifier.postMinorChange();
}

/**
 * Removes a character from the stage. If the character is not there, the command only waits. For locked fields, uses
 * `defaults`.
 */
export function commandCharacterExitScene(
  this: Command<FigureParams & TransitionParams>,
  defaults: Parameters<typeof disappearDefaults>[0] = GameManager.defaults.character,
): void {
  const { interpreter, params } = this;
  // The fallback for `defaults` is evaluated on each call, so it reflects the character defaults
  // at the time the command runs. Callers with another kind of figure can pass their own.
  const exit = withDefaults(params, disappearDefaults(defaults));
  // If one object of the character is leaving and another has joined, the joined one is removed.
  // The result may be null, which both calls below receive as it is.
  const figure = findFigure(interpreter, params);
  interpreter.waitForCompletion(figure, exit);
  interpreter.scene.behavior.removeCharacter(figure, transitionOf(interpreter, exit));
  GameNotifier.postMinorChange();
}

function changeExpression(
  interpreter: Component_CommandInterpreter,
  figure: CharacterObject,
  params: TransitionParams & { expressionId?: string | null },
): void {
  // Other kinds of figures, such as Live2D models, are left alone, and this function then starts
  // no wait for them.
  if (!(figure instanceof Object_Character)) return;
  const { expressionDuration, changeEasing, changeAnimation } = GameManager.defaults.character;
  // Expression changes have their own default duration, easing and animation, renamed here to the
  // field names that `withDefaults` merges.
  const change = withDefaults(params, {
    duration: expressionDuration,
    easing: changeEasing,
    animation: changeAnimation,
  });
  const { animation, easing, duration } = transitionOf(interpreter, change);
  // A missing id is looked up under the key 0. If no record is found, null is passed on as the new
  // expression.
  const expression = RecordManager.characterExpressions[params.expressionId ?? 0] ?? null;
  figure.behavior.changeExpression(expression, animation, easing, duration);
  interpreter.waitForCompletion(figure, change);
}

/** Moves a character or a Live2D model. */
export function moveFigure(
  interpreter: Component_CommandInterpreter,
  figure: CharacterObject,
  params: AnimationParams & PlacementParams & { position?: PositionParams },
): void {
  // The target comes from `position`, which is passed separately from the params that control the
  // movement.
  interpreter.moveObject(figure, params.position, params);
}

/**
 * Maps command names to handlers. Entries that use `findFigure` look the character up when the
 * command runs, so they hold no reference to an object that may have been replaced since.
 */
export const characterCommands = {
  "vn.CharacterJoinScene": commandCharacterJoinScene,
  "vn.CharacterExitScene": commandCharacterExitScene,
  "vn.CharacterChangeExpression": objectCommand(findFigure, changeExpression),
  "vn.CharacterDefaults": defaultsCommand("character"),
  "vn.CharacterMotionBlur": objectCommand(
    findFigure,
    interpreterMethod("objectMotionBlur"),
    withoutNotification,
  ),
  "vn.CharacterEffect": objectCommand(findFigure, interpreterMethod("objectEffect")),
  "vn.FlashCharacter": objectCommand(findFigure, interpreterMethod("flashObject")),
  "vn.TintCharacter": objectCommand(findFigure, interpreterMethod("tintObject")),
  "vn.ZoomCharacter": objectCommand(findFigure, interpreterMethod("zoomObject")),
  "vn.RotateCharacter": objectCommand(findFigure, interpreterMethod("rotateObject")),
  "vn.BlendCharacter": objectCommand(findFigure, interpreterMethod("blendObject")),
  "vn.ShakeCharacter": objectCommand(findFigure, interpreterMethod("shakeObject")),
  "vn.MaskCharacter": objectCommand(findFigure, interpreterMethod("maskObject")),
  "vn.MoveCharacter": objectCommand(findFigure, moveFigure),
  "vn.MoveCharacterPath": objectCommand(findFigure, moveAlongPath),
};
