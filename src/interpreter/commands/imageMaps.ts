import type { ImageMapEntry } from "../../components/ImageMapEntry";
import { CallBack } from "../../engine/platform/CallBack";
import { Object_ImageMap } from "../../objects/Object_ImageMap";
import { ResourceManager } from "../../services";
import { type Command, isLocked } from "../Command";
import { type GraphicParam, graphicName } from "./graphicName";
import {
  createFinder,
  type NumberedParams,
  putNumberedObject,
  selectNumberedObject,
} from "./numberedObjects";
import { interpreterMethod, objectCommand } from "./objectCommand";
import { type ArrangementParams, arrangeObject, showAtPosition } from "./placing";
import type { TransitionParams } from "./transitions";

interface ImageMapParams extends NumberedParams, ArrangementParams, TransitionParams {
  /**
   * Image of the whole map. The other images are shown only in the areas of the buttons, depending on each button's
   * state.
   */
  ground: GraphicParam;
  hover?: GraphicParam;
  unselected?: GraphicParam;
  selected?: GraphicParam;
  selectedHover?: GraphicParam;
  hotspots: ImageMapEntry[];
}

/** Z-index of an image map if the command's field `zOrder` is locked. */
const DEFAULT_Z_INDEX = 400;

/**
 * Shows an image with buttons. With `waitForCompletion`, the commands wait until a button jumps to a label or finishes
 * the map.
 */
function commandShowImageMap(this: Command<ImageMapParams>): void {
  const { interpreter, params } = this;
  selectNumberedObject(interpreter, "picture", params)?.dispose();
  const map = new Object_ImageMap();
  map.visual.variableContext = interpreter.context;
  map.visual.interpreter = interpreter;
  putNumberedObject(interpreter, "picture", map, params);
  const { ground, hover, unselected, selected, selectedHover } = params;
  const names = [ground, hover, unselected, selected, selectedHover].map((graphic) =>
    graphicName(interpreter, graphic),
  );
  map.images = names.map((name) => name || null);
  map.hotspots = params.hotspots;
  const image = ResourceManager.getBitmap(`Graphics/Pictures/${names[0]}`);
  map.dstRect.width = image?.width ?? 0;
  map.dstRect.height = image?.height ?? 0;
  arrangeObject(interpreter, map, params, { origin: params.origin ?? 0, zOrder: DEFAULT_Z_INDEX }, 0);
  if (isLocked(params, "blendMode")) map.blendMode = 0;
  map.events.on("jumpTo", CallBack("onJumpTo", interpreter));
  map.events.on("callCommonEvent", CallBack("onCallCommonEvent", interpreter));
  map.setup();
  map.update();
  showAtPosition(interpreter, map, params);
  // The wait ends when a button jumps to a label or the map finishes, not when the entrance animation ends.
  const onFinish = params.waitForCompletion
    ? interpreter.waitForCallback()
    : CallBack("onImageMapFinish", interpreter);
  map.events.on("finish", onFinish);
}

export const imageMapCommands = {
  "gs.ShowImageMap": commandShowImageMap,
  "gs.EraseImageMap": objectCommand(createFinder("picture"), interpreterMethod("eraseObject")),
};
