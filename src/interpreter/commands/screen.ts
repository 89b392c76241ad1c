import type { ToneRecord } from "../../engine/platform/Tone";
import { Object_Viewport } from "../../objects/Object_Viewport";
import type { GraphicReference } from "../../runtime/records";
import { GameManager, Graphics, ResourceManager, SceneManager } from "../../services";
import { type Command, type FieldFlags, isLocked } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";
import {
  type AnimationParams,
  distortObject,
  flashObject,
  type RotateParams,
  rotateObject,
  shakeObject,
  tintObject,
  waitEvenInPreview,
  type ZoomParams,
  zoomObject,
} from "./objectAnimations";
import { objectCommand } from "./objectCommand";
import { setOrigin } from "./placing";
import { easingOf } from "./transitions";

/** Keeps the picture as it is; what changes behind it shows with the next transition. */
function commandFreezeScreen(this: Command): void {
  Graphics.freeze();
}

interface ScreenTransitionParams {
  graphic?: GraphicReference | null;
  vague?: Value<number>;
  duration?: Value<number>;
  fieldFlags?: FieldFlags;
}

/** Blends from the frozen picture to what has become of it; locked fields are those of changes of scene. */
function commandScreenTransition(this: Command<ScreenTransitionParams>): void {
  const { interpreter, params } = this;
  const { transitionData } = SceneManager;
  const graphic = isLocked(params, "graphic") ? transitionData.graphic : params.graphic;
  const vague = isLocked(params, "vague") ? transitionData.vague : interpreter.numberValueOf(params.vague);
  const duration = isLocked(params, "duration")
    ? transitionData.duration
    : interpreter.durationValueOf(params.duration);
  const mask = graphic?.name ? ResourceManager.getBitmap(`Graphics/Masks/${graphic.name}`) : null;
  // The preview shows at once what follows, and waits then.
  if (GameManager.inLivePreview) interpreter.waitCounter = duration;
  else if (duration > 0) interpreter.wait(duration);
  Graphics.transition(duration, mask, vague);
}

type Interpreter = Component_CommandInterpreter;

/** The layer that backgrounds, characters and everything else on the stage stand on. */
const findStage = ({ scene }: Interpreter, _params: object): Object_Viewport | null => scene.viewport;

function tintScreen(
  interpreter: Interpreter,
  stage: Object_Viewport,
  params: AnimationParams & { tone: ToneRecord },
): void {
  tintObject(interpreter, stage, params);
  waitEvenInPreview(interpreter, params);
}

function flashScreen(
  interpreter: Interpreter,
  stage: Object_Viewport,
  params: Parameters<typeof flashObject>[2],
): void {
  flashObject(interpreter, stage, params);
  waitEvenInPreview(interpreter, params);
}

function zoomScreen(interpreter: Interpreter, stage: Object_Viewport, params: ZoomParams): void {
  setOrigin(stage, 1);
  zoomObject(interpreter, stage, params);
}

function rotateScreen(interpreter: Interpreter, stage: Object_Viewport, params: RotateParams): void {
  setOrigin(stage, 1);
  rotateObject(interpreter, stage, params);
}

interface PanParams extends AnimationParams {
  /** Pixels from where the stage stands by itself. */
  position: { x: number; y: number };
}

function panScreen(
  interpreter: Interpreter,
  { animator, dstRect }: Object_Viewport,
  params: PanParams,
): void {
  const { x, y } = params.position;
  const duration = interpreter.durationValueOf(params.duration);
  animator.scrollTo(dstRect.x - x, dstRect.y - y, duration, easingOf(interpreter, params.easing));
  interpreter.waitForCompletion(params, duration);
}

/** The layer that distorts all that is drawn below a z order. It is made when it is first needed. */
function findLayer(
  interpreter: Interpreter,
  params: { zOrder?: Value<number>; fieldFlags?: FieldFlags },
): Object_Viewport {
  const { viewport, viewportContainer } = interpreter.scene;
  const isStage = isLocked(params, "zOrder");
  const zIndex = isStage ? (viewport?.zIndex ?? 0) : interpreter.numberValueOf(params.zOrder);
  const layers = viewportContainer.subObjects as Object_Viewport[];
  const found = layers.find((layer) => layer.zIndex === zIndex);
  if (found) return found;
  const layer = new Object_Viewport();
  layer.zIndex = zIndex;
  viewportContainer.addObject(layer);
  return layer;
}

export const screenCommands = {
  "gs.FreezeScreen": commandFreezeScreen,
  "gs.ScreenTransition": commandScreenTransition,
  "gs.TintScreen": objectCommand(findStage, tintScreen),
  "gs.FlashScreen": objectCommand(findStage, flashScreen),
  "gs.ZoomScreen": objectCommand(findStage, zoomScreen),
  "gs.PanScreen": objectCommand(findStage, panScreen),
  "gs.RotateScreen": objectCommand(findStage, rotateScreen),
  "gs.ShakeScreen": objectCommand(findStage, shakeObject),
  "gs.ScreenEffect": objectCommand(findLayer, distortObject),
};
