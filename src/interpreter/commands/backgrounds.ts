import { GameNotifier } from "../../engine/platform/GameNotifier";
import type { Object_Background } from "../../objects/Object_Background";
import type { GraphicReference } from "../../runtime/records";
import { GameManager } from "../../services";
import { type Command, type FieldFlags, type Flag, isLocked } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";
import { defaultsCommand } from "./defaultsCommand";
import {
  type AnimationParams,
  blendObject,
  blurObjectMotion,
  distortObject,
  maskObject,
  moveObject,
  moveObjectPath,
  rotateObject,
  shakeObject,
  tintObject,
  zoomObject,
} from "./objectAnimations";
import { objectCommand, quietly } from "./objectCommand";
import { leaveStage, type PlacementParams, type PositionParams, setOrigin } from "./placing";
import { easingOf, type TransitionParams, transitionOf } from "./transitions";

interface LayerParams {
  /** Higher layers are drawn over lower ones. */
  layer?: Value<number>;
}

interface ChangeBackgroundParams extends LayerParams, TransitionParams {
  /** None takes the layer's background away. */
  graphic?: GraphicReference | null;
  origin?: number;
  zOrder?: Value<number>;
  loopHorizontal?: Flag;
  loopVertical?: Flag;
  blendMode?: Value<number>;
  viewport?: { type: string };
  fieldFlags?: FieldFlags;
}

/** Lets another background come over the one of a layer, or the layer's fade out. */
function commandChangeBackground(this: Command<ChangeBackgroundParams>): void {
  const { interpreter, params } = this;
  const { scene } = interpreter;
  const defaults = GameManager.defaults.background;
  const transition = transitionOf(interpreter, params, defaults);
  const looping = {
    horizontal: Boolean((isLocked(params, "loopHorizontal") ? defaults : params).loopHorizontal),
    vertical: Boolean((isLocked(params, "loopVertical") ? defaults : params).loopVertical),
  };
  interpreter.waitForCompletion(params, transition.duration);
  const layer = interpreter.numberValueOf(params.layer);
  scene.behavior.changeBackground(params.graphic?.name ?? null, layer, transition, looping);
  const background = scene.backgrounds[layer];
  if (background && !background.disposed) {
    const zOrder = isLocked(params, "zOrder") ? defaults.zOrder : interpreter.numberValueOf(params.zOrder);
    leaveStage(background, params.viewport);
    setOrigin(background, isLocked(params, "origin") ? defaults.origin : params.origin);
    background.blendMode = interpreter.numberValueOf(params.blendMode);
    background.zIndex = zOrder + layer;
    background.setup();
    background.update();
  }
  GameNotifier.postMinorChange();
}

function findBackground(
  interpreter: Component_CommandInterpreter,
  { layer }: LayerParams,
): Object_Background | null {
  return interpreter.scene.backgrounds[interpreter.numberValueOf(layer)] ?? null;
}

interface ScrollParams extends LayerParams, AnimationParams {
  /** Pixels a frame. */
  horizontalSpeed: Value<number>;
  verticalSpeed: Value<number>;
}

/** Moves a background at a steady speed, for ever when the duration is 0. Without one the wait is kept. */
function commandScrollBackground(this: Command<ScrollParams>): void {
  const { interpreter, params } = this;
  const duration = interpreter.durationValueOf(params.duration);
  interpreter.waitForCompletion(params, duration);
  const speedX = interpreter.numberValueOf(params.horizontalSpeed);
  const speedY = interpreter.numberValueOf(params.verticalSpeed);
  const background = findBackground(interpreter, params);
  background?.animator.move(speedX, speedY, duration, easingOf(interpreter, params.easing));
  GameNotifier.postMinorChange();
}

function scrollBackgroundTo(
  interpreter: Component_CommandInterpreter,
  background: Object_Background,
  params: AnimationParams & PlacementParams & { background?: { location?: PositionParams } },
): void {
  moveObject(interpreter, background, { ...params, position: params.background?.location });
}

/** Without a background the wait is kept. */
function commandZoomBackground(this: Command<Parameters<typeof zoomObject>[2] & LayerParams>): void {
  const { interpreter, params } = this;
  const background = findBackground(interpreter, params);
  if (background) zoomObject(interpreter, background, params);
  else interpreter.waitForCompletion(params, interpreter.durationValueOf(params.duration));
  GameNotifier.postMinorChange();
}

export const backgroundCommands = {
  "vn.ChangeBackground": commandChangeBackground,
  "vn.BackgroundDefaults": defaultsCommand("background"),
  "vn.ShakeBackground": objectCommand(findBackground, shakeObject),
  "vn.ScrollBackground": commandScrollBackground,
  "vn.ScrollBackgroundTo": objectCommand(findBackground, scrollBackgroundTo),
  "vn.ScrollBackgroundPath": objectCommand(findBackground, moveObjectPath),
  "vn.ZoomBackground": commandZoomBackground,
  "vn.RotateBackground": objectCommand(findBackground, rotateObject),
  "vn.TintBackground": objectCommand(findBackground, tintObject),
  "vn.BlendBackground": objectCommand(findBackground, blendObject),
  "vn.MaskBackground": objectCommand(findBackground, maskObject),
  "vn.BackgroundMotionBlur": objectCommand(findBackground, blurObjectMotion, quietly),
  "vn.BackgroundEffect": objectCommand(findBackground, distortObject),
};
