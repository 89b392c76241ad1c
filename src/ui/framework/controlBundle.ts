import type { Coordinates, DisplayObject } from "../../components/DisplayObject";
import { assignData } from "../../engine/platform/records";

/** Where a control stands and how it looks. What it does, and the screen around it, belong to the live control. */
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
  // Without what it has from its parents.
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

export function restoreControl(control: DisplayObject, { x, y, ...looks }: ControlBundle): void {
  assignData(control, { ...looks, dstRect: { x, y } });
  control.needsUpdate = true;
}

const copyPoint = ({ x, y }: Coordinates): Coordinates => ({ x, y });
