import type { Coordinates } from "../../components/DisplayObject";
import { CallBack } from "../../engine/platform/CallBack";
import type { Object_Hotspot } from "../../objects/Object_Hotspot";
import type { VariableReference } from "../../runtime/VariableStore";
import { Component_Draggable } from "../../ui/behaviours/Component_Draggable";
import type { Flag } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import { type BoxParams, rectOf } from "./placing";

/**
 * Track along which the player drags a hotspot, like the handle of a slider. `variable` holds the hotspot's position on
 * the track, from 0 to 100.
 */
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

/**
 * Stores the position of a dragged hotspot on its track, from 0 to 100. Calculates it from the pointer's position,
 * since the hotspot itself moves only after the drag event.
 */
export function storeSliderValue(
  interpreter: Component_CommandInterpreter,
  { dstRect }: Object_Hotspot,
  { horizontal, rect, variable }: DraggingParams,
  pointer: Coordinates,
): void {
  if (!rect || !variable) return;
  const position = horizontal
    ? clampedFraction(pointer.x - dstRect.width / 2 - rect.x, rect.size.width - dstRect.width)
    : clampedFraction(pointer.y - dstRect.height / 2 - rect.y, rect.size.height - dstRect.height);
  interpreter.setNumberValueTo(variable, Math.round(position * 100));
}

/** Returns a distance as a fraction of a length, from 0 to 1; 0 if the length is 0. */
function clampedFraction(distance: number, length: number): number {
  return length > 0 ? Math.min(Math.max(distance / length, 0), 1) : 0;
}
