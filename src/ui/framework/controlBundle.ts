import type { Coordinates, DisplayObject } from "../../components/DisplayObject";
import { assignData } from "../../engine/platform/records";

/** Position and appearance of a control as plain data, without its children, actions and other fields. */
export interface ControlBundle {
  x: number;
  y: number;
  opacity: number;
  zoom: Coordinates;
  angle: number;
  anchor: Coordinates;
  zIndex: number;
  offset: Coordinates;
  visible: boolean;
}

export function createControlBundle(control: DisplayObject): ControlBundle {
  const { dstRect, opacity, zoom, angle = 0, anchor, offset, zIndex, visible } = control;
  // Fields that end with `_` contain the control's own values, without the influence of its ancestors.
  const own = control as { zIndex_?: number; visible_?: boolean };
  return {
    ...copyPoint(dstRect),
    opacity,
    zoom: copyPoint(zoom),
    angle,
    anchor: copyPoint(anchor),
    zIndex: own.zIndex_ ?? zIndex ?? 0,
    offset: copyPoint(offset),
    visible: own.visible_ ?? visible,
  };
}

export function restoreControl(control: DisplayObject, { x, y, ...appearance }: ControlBundle): void {
  assignData(control, { ...appearance, dstRect: { x, y } });
  control.needsUpdate = true;
}

const copyPoint = ({ x, y }: Coordinates): Coordinates => ({ x, y });
