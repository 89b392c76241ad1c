import type { Coordinates } from "../../components/DisplayObject";
import { CallBack } from "../../engine/platform/CallBack";
import type { Object_Hotspot } from "../../objects/Object_Hotspot";
import type { VariableReference } from "../../runtime/VariableStore";
import { Component_Draggable } from "../../ui/behaviours/Component_Draggable";
import type { Flag } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import { type BoxParams, rectOf } from "./placing";

/** A track that the player draws a hotspot along; the variable holds its place, 0 to 100. */
export interface DraggingParams {
  enabled?: Flag;
  horizontal?: Flag;
  vertical?: Flag;
  rect?: BoxParams;
  variable?: VariableReference;
}

export function makeDraggable(
  interpreter: Component_CommandInterpreter,
  hotspot: Object_Hotspot,
  dragging: DraggingParams,
): void {
  const { horizontal, vertical, rect } = dragging;
  hotspot.draggable = {
    rect: rect && rectOf(rect),
    axisX: Boolean(horizontal),
    axisY: Boolean(vertical),
    step: 0,
  };
  if (!hotspot.components.some((component) => component instanceof Component_Draggable)) {
    hotspot.addComponent(new Component_Draggable());
  }
  for (const event of ["drag", "dragEnd"] as const) {
    hotspot.events.on(event, CallBack("onHotspotSlide", interpreter, dragging));
  }
}

/** Stores where on its track the hotspot will stand in this frame: it follows the pointer only after the event. */
export function storeSliderValue(
  interpreter: Component_CommandInterpreter,
  { dstRect }: Object_Hotspot,
  { horizontal, rect, variable }: DraggingParams,
  pointer: Coordinates,
): void {
  if (!rect || !variable) return;
  const place = horizontal
    ? clampedFraction(pointer.x - dstRect.width / 2 - rect.x, rect.size.width - dstRect.width)
    : clampedFraction(pointer.y - dstRect.height / 2 - rect.y, rect.size.height - dstRect.height);
  interpreter.setNumberValueTo(variable, Math.round(place * 100));
}

/** A track without room has only one place, its start. */
function clampedFraction(distance: number, room: number): number {
  return room > 0 ? Math.min(Math.max(distance / room, 0), 1) : 0;
}
