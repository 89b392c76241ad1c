import { CallBack } from "../../engine/platform/CallBack";
import { Object_Hotspot } from "../../objects/Object_Hotspot";
import type { Object_Visual } from "../../objects/Object_Visual";
import type { CommandAction, HotspotActions } from "../../runtime/commandAction";
import { HotspotShape } from "../../ui/behaviours/Component_HotspotBehavior";
import { type Command, type FieldFlags, type Flag, isLocked } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";
import { type GraphicParam, graphicName } from "./graphicName";
import { type DraggingParams, makeDraggable } from "./hotspotDragging";
import { createFinder, type NumberedParams, putNumberedObject } from "./numberedObjects";
import { objectCommand, withoutNotification } from "./objectCommand";

interface AddHotspotParams extends NumberedParams {
  /** 0: at `box`; 1: at `box`, which contains variables; 2: on a picture; 3: on a text. */
  positionType: number;
  box?: { x: Value<number>; y: Value<number>; size: { width: Value<number>; height: Value<number> } };
  pictureNumber?: Value<number>;
  textNumber?: Value<number>;
  /** "pixel" limits the touch area to the visible pixels of the image. */
  shape?: string;
  baseGraphic?: GraphicParam;
  hoverGraphic?: GraphicParam;
  selectedGraphic?: GraphicParam;
  selectedHoverGraphic?: GraphicParam;
  unselectedGraphic?: GraphicParam;
  actions: HotspotActions;
  dragging?: DraggingParams;
}

const ON_PICTURE = 2;
const ON_TEXT = 3;

const findHotspot = createFinder("hotspot");

/**
 * Creates an area that runs actions when the player touches it. If the hotspot exists, its previous actions stay and
 * the new ones are added.
 */
function commandAddHotspot(this: Command<AddHotspotParams>): void {
  const { interpreter, params } = this;
  const hotspot = findHotspot(interpreter, params) ?? addHotspot(interpreter, params);
  positionHotspot(interpreter, hotspot, params);
  hotspot.behavior.shape = params.shape ?? HotspotShape.RECTANGLE;
  hotspot.images = imageNamesByState(interpreter, hotspot.target, params);
  // A target shows the images instead of the hotspot. Without a target, the hotspot must take its image's size again.
  if (!hotspot.images || hotspot.target) hotspot.image = "";
  hotspot.visual.image = null;
  // Add the dragging first, so that the actions read the slider's new position.
  if (params.dragging?.enabled) makeDraggable(interpreter, hotspot, params.dragging);
  addActionListeners(interpreter, hotspot, params);
  hotspot.selectable = true;
  hotspot.setup();
}

/** Adds a hotspot whose touch area is still empty. */
function addHotspot(interpreter: Component_CommandInterpreter, params: NumberedParams): Object_Hotspot {
  const hotspot = new Object_Hotspot();
  hotspot.dstRect.set(0, 0, 0, 0);
  return putNumberedObject(interpreter, "hotspot", hotspot, params);
}

function positionHotspot(
  interpreter: Component_CommandInterpreter,
  hotspot: Object_Hotspot,
  { positionType, box, pictureNumber, textNumber }: AddHotspotParams,
): void {
  const { pictures, texts } = interpreter.scene;
  hotspot.target = null;
  hotspot.offset.set(0, 0);
  if (positionType === ON_PICTURE) {
    hotspot.target = pictures[interpreter.numberValueOf(pictureNumber)] ?? null;
  } else if (positionType === ON_TEXT) {
    hotspot.target = texts[interpreter.numberValueOf(textNumber)] ?? null;
  } else if (box) {
    const parts = [box.x, box.y, box.size.width, box.size.height];
    const [x = 0, y = 0, width = 0, height = 0] = parts.map((part) => interpreter.numberValueOf(part));
    hotspot.dstRect.set(x, y, width, height);
  }
}

/** Returns one image name for each state of the hotspot, or `null` if the hotspot shows no images. */
function imageNamesByState(
  interpreter: Component_CommandInterpreter,
  target: Object_Visual | null,
  params: AddHotspotParams,
): string[] | null {
  if (params.positionType === ON_TEXT) return null;
  const { baseGraphic, hoverGraphic, selectedGraphic, selectedHoverGraphic, unselectedGraphic } = params;
  const images = [baseGraphic, hoverGraphic, selectedGraphic, selectedHoverGraphic, unselectedGraphic].map(
    (graphic) => graphicName(interpreter, graphic),
  );
  images[0] ||= (target as { image?: string | null } | null)?.image ?? "";
  return images.some(Boolean) ? images : null;
}

const actionEvents = [
  ["click", "onHotspotClick", "onClick"],
  ["enter", "onHotspotEnter", "onEnter"],
  ["leave", "onHotspotLeave", "onLeave"],
  ["dragStart", "onHotspotDragStart", "onDrag"],
  ["drag", "onHotspotDrag", "onDrag"],
  ["dragEnd", "onHotspotDragEnd", "onDrag"],
] as const;

/**
 * Attaches the actions to a hotspot's events. Reads the variable of `bindValue` now, since later commands may reuse the
 * variable.
 */
function addActionListeners(
  interpreter: Component_CommandInterpreter,
  { events }: Object_Hotspot,
  params: AddHotspotParams,
): void {
  const { actions } = params;
  for (const [event, method, name] of actionEvents) {
    if (!hasEffect(actions[name])) continue;
    const bindValue = interpreter.numberValueOf(actions[name].bindValue);
    events.on(event, CallBack(method, interpreter, { params, bindValue }));
  }
  if (hasEffect(actions.onSelect) || hasEffect(actions.onDeselect)) {
    events.on("stateChanged", CallBack("onHotspotStateChanged", interpreter, params));
  }
}

function hasEffect(action?: CommandAction): action is CommandAction {
  return Boolean(action && (action.type !== 0 || action.label));
}

interface HotspotStateParams extends NumberedParams {
  selected?: Value<Flag>;
  enabled?: Value<Flag>;
  fieldFlags?: FieldFlags;
}

/** Changes the state of a hotspot without running its actions. */
function changeHotspotState(
  interpreter: Component_CommandInterpreter,
  { behavior }: Object_Hotspot,
  params: HotspotStateParams,
): void {
  if (!isLocked(params, "selected")) behavior.selected = interpreter.booleanValueOf(params.selected);
  if (!isLocked(params, "enabled")) behavior.enabled = interpreter.booleanValueOf(params.enabled);
  behavior.updateInput();
  behavior.updateImage();
}

function eraseHotspot({ scene }: Component_CommandInterpreter, hotspot: Object_Hotspot): void {
  scene.hotspotContainer.disposeAndRemove(hotspot);
}

export const hotspotCommands = {
  "gs.AddHotspot": commandAddHotspot,
  "gs.ChangeHotspotState": objectCommand(findHotspot, changeHotspotState, withoutNotification),
  "gs.EraseHotspot": objectCommand(findHotspot, eraseHotspot, withoutNotification),
};
