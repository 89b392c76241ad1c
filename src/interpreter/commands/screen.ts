import { Object_Viewport } from "../../objects/Object_Viewport";
import type { GraphicReference } from "../../runtime/records";
import { GameManager, Graphics, ResourceManager, SceneManager } from "../../services";
import { type Command, type FieldFlags, isLocked } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";
import type { AnimationParams } from "./changeParams";
import { interpreterMethod, objectCommand } from "./objectCommand";
import { setOrigin } from "./placing";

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

/** The layer that backgrounds, characters and everything else on the stage stand on. */
const findStage = ({ scene }: Component_CommandInterpreter, _params: object): Object_Viewport | null =>
  scene.viewport;

type StageChange<Params> = (
  interpreter: Component_CommandInterpreter,
  stage: Object_Viewport,
  params: Params,
) => void;

/** For what turns the stage about its middle. */
function aroundCenter<Params>(change: StageChange<Params>): StageChange<Params> {
  return (interpreter, stage, params) => {
    setOrigin(stage, 1);
    change(interpreter, stage, params);
  };
}

/** For what holds the commands also while the live preview hurries. */
function waitingEvenWhenSkipping<Params extends AnimationParams>(
  change: StageChange<Params>,
): StageChange<Params> {
  return (interpreter, stage, params) => {
    change(interpreter, stage, params);
    interpreter.waitEvenWhenSkipping(params);
  };
}

/** Pixels from where the stage stands by itself. */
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

/** The layer that distorts all that is drawn below a z order. It is made when it is first needed. */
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
