import { Object_Viewport } from "../../objects/Object_Viewport";
import { activePreview } from "../../runtime/parameters";
import type { GraphicReference } from "../../runtime/records";
import { Graphics, ResourceManager, SceneManager } from "../../services";
import { type Command, type FieldFlags, isLocked } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";
import type { AnimationParams } from "./changeParams";
import { interpreterMethod, objectCommand } from "./objectCommand";
import { setOrigin } from "./placing";

/** Freezes the screen. Later changes become visible with "gs.ScreenTransition". */
function commandFreezeScreen(this: Command): void {
  Graphics.freeze();
}

interface ScreenTransitionParams {
  graphic?: GraphicReference | null;
  vague?: Value<number>;
  duration?: Value<number>;
  fieldFlags?: FieldFlags;
}

/** Fades from the frozen screen to the current one. For locked fields, uses the settings for scene changes. */
function commandScreenTransition(this: Command<ScreenTransitionParams>): void {
  const { interpreter, params } = this;
  const { transitionData } = SceneManager;
  const graphic = isLocked(params, "graphic") ? transitionData.graphic : params.graphic;
  const vague = isLocked(params, "vague") ? transitionData.vague : interpreter.numberValueOf(params.vague);
  const duration = isLocked(params, "duration")
    ? transitionData.duration
    : interpreter.durationValueOf(params.duration);
  const mask = graphic?.name ? ResourceManager.getBitmap(`Graphics/Masks/${graphic.name}`) : null;
  // In the live preview, set only `waitCounter`. Because `isPaused` stays false, the following commands still run in
  // this frame.
  if (activePreview()) interpreter.waitCounter = duration;
  else if (duration > 0) interpreter.wait(duration);
  Graphics.transition(duration, mask, vague);
}

/** Returns the viewport that contains backgrounds, characters and all else that moves with the stage. */
const findStage = ({ scene }: Component_CommandInterpreter, _params: object): Object_Viewport | null =>
  scene.viewport;

type StageChange<Params> = (
  interpreter: Component_CommandInterpreter,
  stage: Object_Viewport,
  params: Params,
) => void;

/** Wraps a change so that it rotates or zooms the stage about its centre. */
function aroundCenter<Params>(change: StageChange<Params>): StageChange<Params> {
  return (interpreter, stage, params) => {
    setOrigin(stage, 1);
    change(interpreter, stage, params);
  };
}

/** Wraps a change so that its `waitForCompletion` pauses the commands even during an instant skip. */
function waitingEvenWhenSkipping<Params extends AnimationParams>(
  change: StageChange<Params>,
): StageChange<Params> {
  return (interpreter, stage, params) => {
    change(interpreter, stage, params);
    interpreter.waitEvenWhenSkipping(params);
  };
}

/** Scrolls the stage. `params.position` is in pixels from the stage's default position. */
function panScreen(
  interpreter: Component_CommandInterpreter,
  stage: Object_Viewport,
  params: AnimationParams & { position: { x: number; y: number } },
): void {
  const x = stage.dstRect.x - params.position.x;
  const y = stage.dstRect.y - params.position.y;
  const { pan } = interpreter.settings.screen;
  pan.set(pan.x - params.position.x, pan.y - params.position.y);
  interpreter.animate(stage, params, (animator, ...timing) => animator.scrollTo(x, y, ...timing));
}

/**
 * Returns the viewport whose effects apply to everything that is drawn below a z-index. Creates the viewport if
 * necessary.
 */
function findOrCreateLayer(
  interpreter: Component_CommandInterpreter,
  params: { zOrder?: Value<number>; fieldFlags?: FieldFlags },
): Object_Viewport {
  const { viewport, viewportContainer } = interpreter.scene;
  const isStage = isLocked(params, "zOrder");
  const zIndex = isStage ? (viewport?.zIndex ?? 0) : interpreter.numberValueOf(params.zOrder);
  const found = viewportContainer.subObjects.find((layer) => layer?.zIndex === zIndex);
  if (found) return found;
  const layer = new Object_Viewport();
  layer.zIndex = zIndex;
  viewportContainer.addObject(layer);
  return layer;
}

export const screenCommands = {
  "gs.FreezeScreen": commandFreezeScreen,
  "gs.ScreenTransition": commandScreenTransition,
  "gs.TintScreen": objectCommand(findStage, waitingEvenWhenSkipping(interpreterMethod("tintObject"))),
  "gs.FlashScreen": objectCommand(findStage, waitingEvenWhenSkipping(interpreterMethod("flashObject"))),
  "gs.ZoomScreen": objectCommand(findStage, aroundCenter(interpreterMethod("zoomObject"))),
  "gs.PanScreen": objectCommand(findStage, panScreen),
  "gs.RotateScreen": objectCommand(findStage, aroundCenter(interpreterMethod("rotateObject"))),
  "gs.ShakeScreen": objectCommand(findStage, interpreterMethod("shakeObject")),
  "gs.ScreenEffect": objectCommand(findOrCreateLayer, interpreterMethod("objectEffect")),
};
