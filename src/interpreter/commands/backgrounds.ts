/*
 * Implements the commands that replace, remove and animate the backgrounds of a scene. The
 * handlers written out here take the command as `this`, resolve its values through the interpreter
 * and reach their target in `scene.backgrounds` by layer number. The remaining animations are put
 * together by `objectCommand` from `findBackground` and a function that acts on the background
 * found. A layer can be empty, so every use of a looked-up background has to allow for that.
 */
import { GameNotifier } from "../../engine/platform/GameNotifier";
import type { Object_Background } from "../../objects/Object_Background";
import type { GraphicReference } from "../../runtime/records";
import { GameManager } from "../../services";
import { type Command, type FieldFlags, type Flag, isLocked } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";
import type { AnimationParams } from "./changeParams";
import { defaultsCommand } from "./defaultsCommand";
import { interpreterMethod, moveAlongPath, objectCommand, withoutNotification } from "./objectCommand";
import { fixOnScreenIfRequested, type PlacementParams, type PositionParams, setOrigin } from "./placing";
import { easingOf, type TransitionParams, transitionOf, withDefaults } from "./transitions";

interface LayerParams {
  /** Higher layers are drawn over lower ones. */
  layer?: Value<number>;
}

/**
 * Locked fields are ignored in favour of the game's background defaults. This covers looping,
 * `zOrder` and `origin` as well as the fields that `withDefaults` merges.
 */
interface ChangeBackgroundParams extends LayerParams, TransitionParams {
  /** New background image. If missing, the command removes the layer's background. */
  graphic?: GraphicReference | null;
  origin?: number;
  zOrder?: Value<number>;
  loopHorizontal?: Flag;
  loopVertical?: Flag;
  blendMode?: Value<number>;
  viewport?: { type: string };
  fieldFlags?: FieldFlags;
}

/** Replaces the background of a layer, or removes it if the command has no `graphic`. */
function commandChangeBackground(this: Command<ChangeBackgroundParams>): void {
  const { interpreter, params } = this;
  const { scene } = interpreter;
  const defaults = GameManager.defaults.background;
  const change = withDefaults(params, defaults);
  // Picks the whole source object, then reads the one field from it. Each direction is decided
  // separately, so one can come from the defaults while the other comes from the command.
  const { loopHorizontal } = isLocked(params, "loopHorizontal") ? defaults : params;
  const { loopVertical } = isLocked(params, "loopVertical") ? defaults : params;
  const layer = interpreter.numberValueOf(params.layer);
  const { animation, easing, duration } = transitionOf(interpreter, change);
  // Turns a missing graphic into null, the value that stands for removing the background.
  const graphic = params.graphic ?? null;
  const zOrder = isLocked(params, "zOrder") ? defaults.zOrder : interpreter.numberValueOf(params.zOrder);
  const loops = [loopHorizontal, loopVertical] as const;
  scene.behavior.changeBackground(graphic, false, animation, easing, duration, 0, 0, layer, ...loops);
  // Read only after the change, so that the wait and the settings below concern what the layer
  // holds now, not what it held before.
  const background = scene.backgrounds[layer];
  interpreter.waitForCompletion(background, change);
  // After a removal there may be nothing left to arrange, so an empty layer or a disposed object
  // skips the settings but still posts the change below.
  if (background && !background.disposed) {
    // The layer number is the base of the z-index: layer 2 with a `zOrder` of 10 gives 12.
    const zIndex = layer + zOrder;
    // Keep the new background in front of the replaced ones. With the same z-index, it is in front because it is newer.
    for (const replaced of background.selfAndReplaced()) replaced.zIndex = Math.min(replaced.zIndex, zIndex);
    // The loop also visits the new background and can only lower a z-index, so the exact value is
    // assigned here. With a target of 1, a replaced background at 5 drops to 1 and one at 0 stays
    // at 0, while the new one gets 1 in any case.
    background.zIndex = zIndex;
    fixOnScreenIfRequested(background, params.viewport);
    setOrigin(background, isLocked(params, "origin") ? defaults.origin : params.origin);
    background.blendMode = interpreter.numberValueOf(params.blendMode);
    // Runs once z-index, origin and blend mode are assigned, so that setup and the update after it
    // work with the final values.
    background.setup();
    background.update();
  }
  GameNotifier.postMinorChange();
}

function findBackground(
  interpreter: Component_CommandInterpreter,
  { layer }: LayerParams,
): Object_Background | null {
  // An empty layer gives null instead of undefined, so callers have a single value for "no
  // background".
  return interpreter.scene.backgrounds[interpreter.numberValueOf(layer)] ?? null;
}

interface ScrollParams extends LayerParams, AnimationParams {
  /** In pixels per frame. */
  horizontalSpeed: Value<number>;
  /**
   * Same unit as `horizontalSpeed`, since both go to the animator unscaled. 0 keeps the background
   * still on this axis.
   */
  verticalSpeed: Value<number>;
}

/**
 * Scrolls a background at a constant speed, endlessly if the duration is 0. If the layer has no background, the command
 * only waits.
 */
function commandScrollBackground(this: Command<ScrollParams>): void {
  const { interpreter, params } = this;
  const duration = interpreter.durationValueOf(params.duration);
  const speedX = interpreter.numberValueOf(params.horizontalSpeed);
  const speedY = interpreter.numberValueOf(params.verticalSpeed);
  const background = findBackground(interpreter, params);
  // Called even when `background` is null, because the command's wait must not depend on whether
  // the layer is filled. Only the movement below is skipped then.
  interpreter.waitForCompletion(background, params);
  background?.animator.move(speedX, speedY, duration, easingOf(interpreter, params.easing));
  GameNotifier.postMinorChange();
}

function scrollBackgroundTo(
  interpreter: Component_CommandInterpreter,
  background: Object_Background,
  params: AnimationParams & PlacementParams & { background?: { location?: PositionParams } },
): void {
  // The target is nested in `background.location` of the params, so it is passed on separately.
  // The full params follow because they hold the duration, easing and placement settings.
  interpreter.moveObject(background, params.background?.location, params);
}

/** Zooms a background. If the layer has no background, the command only waits. */
function commandZoomBackground(
  this: Command<Parameters<Component_CommandInterpreter["zoomObject"]>[1] & LayerParams>,
): void {
  const { interpreter, params } = this;
  const background = findBackground(interpreter, params);
  // `waitForCompletion` is called here only for an empty layer. Otherwise the complete params,
  // including the wait flag, go to `zoomObject`.
  if (background) interpreter.zoomObject(background, params);
  else interpreter.waitForCompletion(background, params);
  GameNotifier.postMinorChange();
}

/**
 * Maps command names to handlers. The handlers read their command from `this`, so they must be
 * called with it bound. Motion blur is the one entry that passes `withoutNotification`.
 */
export const backgroundCommands = {
  "vn.ChangeBackground": commandChangeBackground,
  "vn.BackgroundDefaults": defaultsCommand("background"),
  "vn.ShakeBackground": objectCommand(findBackground, interpreterMethod("shakeObject")),
  "vn.ScrollBackground": commandScrollBackground,
  "vn.ScrollBackgroundTo": objectCommand(findBackground, scrollBackgroundTo),
  "vn.ScrollBackgroundPath": objectCommand(findBackground, moveAlongPath),
  "vn.ZoomBackground": commandZoomBackground,
  "vn.RotateBackground": objectCommand(findBackground, interpreterMethod("rotateObject")),
  "vn.TintBackground": objectCommand(findBackground, interpreterMethod("tintObject")),
  "vn.BlendBackground": objectCommand(findBackground, interpreterMethod("blendObject")),
  "vn.MaskBackground": objectCommand(findBackground, interpreterMethod("maskObject")),
  "vn.BackgroundMotionBlur": objectCommand(
    findBackground,
    interpreterMethod("objectMotionBlur"),
    withoutNotification,
  ),
  "vn.BackgroundEffect": objectCommand(findBackground, interpreterMethod("objectEffect")),
};
