import type { ImageMapEntry } from "../../components/ImageMapEntry";
import { CallBack } from "../../engine/platform/CallBack";
import { Object_ImageMap } from "../../objects/Object_ImageMap";
import type { Object_Picture } from "../../objects/Object_Picture";
import { GameManager, ResourceManager } from "../../services";
import { type Command, isLocked } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import { type GraphicParam, graphicName } from "./graphicName";
import { eraseNumbered, finderOf, findNumbered, type NumberedParams, putNumbered } from "./numberedObjects";
import { objectCommand } from "./objectCommand";
import { type ArrangementParams, arrangeObject, showObject } from "./placing";
import { appearing, type TransitionParams } from "./transitions";

interface ImageMapParams extends NumberedParams, ArrangementParams, TransitionParams {
  /** The whole picture; the others show through in the place of a button, by its state. */
  ground: GraphicParam;
  hover?: GraphicParam;
  unselected?: GraphicParam;
  selected?: GraphicParam;
  selectedHover?: GraphicParam;
  hotspots: ImageMapEntry[];
}

/** Stands for a locked z order. */
const USUAL_Z_INDEX = 400;

/** Shows a picture with buttons in the place of whatever had its number, and waits, if asked to, until one is taken. */
function commandShowImageMap(this: Command<ImageMapParams>): void {
  const { interpreter, params } = this;
  findNumbered(interpreter, "picture", params)?.dispose();
  const map = new Object_ImageMap();
  map.visual.variableContext = interpreter.context;
  map.visual.interpreter = interpreter;
  putNumbered(interpreter, "picture", map, params);
  const { ground, hover, unselected, selected, selectedHover } = params;
  const names = [ground, hover, unselected, selected, selectedHover].map((graphic) =>
    graphicName(interpreter, graphic),
  );
  map.images = names.map((name) => name || null);
  map.hotspots = params.hotspots;
  const image = ResourceManager.getBitmap(`Graphics/Pictures/${names[0]}`);
  map.dstRect.width = image?.width ?? 0;
  map.dstRect.height = image?.height ?? 0;
  arrangeObject(interpreter, map, params, { origin: params.origin ?? 0, zOrder: USUAL_Z_INDEX }, 0);
  if (isLocked(params, "blendMode")) map.blendMode = 0;
  map.events.on("jumpTo", CallBack("onJumpTo", interpreter));
  map.events.on("callCommonEvent", CallBack("onCallCommonEvent", interpreter));
  map.setup();
  map.update();
  showObject(interpreter, map, withoutLocks(params), appearing(GameManager.defaults.picture));
  // Not for the time of the animation, but until a button leads on or the map is taken away.
  if (params.waitForCompletion) map.events.on("finish", interpreter.waitForCall());
}

function eraseImageMap(
  interpreter: Component_CommandInterpreter,
  object: Object_Picture | Object_ImageMap,
  params: NumberedParams & TransitionParams,
): void {
  eraseNumbered(interpreter, "picture", object, withoutLocks(params));
}

/** Image maps come and go as their commands say, whatever these lock. */
function withoutLocks<Params extends TransitionParams>(params: Params): Params {
  return { ...params, fieldFlags: undefined };
}

export const imageMapCommands = {
  "gs.ShowImageMap": commandShowImageMap,
  "gs.EraseImageMap": objectCommand(finderOf("picture"), eraseImageMap),
};
