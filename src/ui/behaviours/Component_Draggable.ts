import { Component } from "../../components/Component";
import type { Component_EventEmitter } from "../../components/Component_EventEmitter";
import type { Coordinates, DisplayObject } from "../../components/DisplayObject";
import type { Press } from "../../components/Press";
import { distanceToPointer } from "../../components/pointer";
import type { Rect } from "../../engine/platform/Rect";
import { Input } from "../../services";
import type { Component_UIBehavior } from "./Component_UIBehavior";
import { GlobalListeners } from "./GlobalListeners";

export interface DraggableRecord {
  /** The drag area, in the pixels of the object's parent; without one the object's own rectangle. */
  rect?: Rect | null;
  axisX?: boolean;
  axisY?: boolean;
  /** Number of places along an axis that the object snaps to; without it, it moves by pixels. */
  steps?: number;
  /** Whoever seizes the object holds it where he did; else its middle comes under the pointer. */
  keepsGrip?: boolean;
  /** The current place, or without steps the position in pixels. */
  step: number;
}

/** With the place of the pointer, in the pixels of the object's parent. */
export interface DragEvents {
  dragStart: object;
  drag: Coordinates;
  dragEnd: Coordinates;
}

interface DraggableObject extends DisplayObject {
  draggable?: DraggableRecord;
  dragging?: boolean;
  events?: Component_EventEmitter<DragEvents>;
  focusable?: boolean;
  ui?: Component_UIBehavior;
}

type Axis = "x" | "y";

/**
 * Lets the left button or a finger drag an object inside its drag area; a tap anywhere in the area brings it there.
 * The object's events tell of it.
 */
export class Component_Draggable extends Component<DraggableObject> {
  static override objectCodecBlackList = ["listeners", "press"];

  /** Where the pointer was at the last update of a drag, in the pixels of the object's parent. */
  mx = 0;
  my = 0;
  /** Pixels from one place to the next. */
  stepSize = { x: 0, y: 0 };
  rect: Rect | null = null;
  /** The press that the object follows. */
  private press: Press | null = null;
  /** Where the pointer holds the object, from its corner; nothing means in the middle. */
  private grip: Coordinates | null = null;
  protected override listeners = new GlobalListeners();

  override setupEventHandlers(): void {
    this.listeners.listen(this.object, { press: ({ press }) => this.onPress(press) });
  }

  override update(): void {
    const { draggable } = this.object;
    if (!draggable) return;
    this.rect = draggable.rect ?? this.object.dstRect;
    this.updateStepSize();
    this.updateDragging();
    if (draggable.axisX !== false) this.updateAxisX();
    if (draggable.axisY !== false) this.updateAxisY();
    if (this.press?.isOver) this.endDrag();
  }

  updateStepSize(): void {
    this.stepSize.x = this.stepSizeAlong("width");
    this.stepSize.y = this.stepSizeAlong("height");
  }

  /** Whoever reads `dragging` still finds it in the frame in which the object comes to its last place. */
  updateDragging(): void {
    if (this.press) this.trackPointer(this.press);
    else this.object.dragging = false;
  }

  /** At once: in the next frame this would come between another tap and the commands that it leads to. */
  private endDrag(): void {
    this.setPress(null);
    this.object.events?.emit("dragEnd", this.object, { x: this.mx, y: this.my });
  }

  private trackPointer(press: Press): void {
    const { object } = this;
    const x = press.x - object.origin.x;
    const y = press.y - object.origin.y;
    const hasMoved = !object.dragging || x !== this.mx || y !== this.my;
    this.mx = x;
    this.my = y;
    if (!object.dragging) {
      object.dragging = true;
      object.events?.emit("dragStart", object);
    }
    if (hasMoved) object.events?.emit("drag", object, { x, y });
  }

  updateAxisX(): void {
    this.moveAlongAxis("x", "width", this.mx);
  }

  updateAxisY(): void {
    this.moveAlongAxis("y", "height", this.my);
  }

  private moveAlongAxis(axis: Axis, side: "width" | "height", pointer: number): void {
    const { dstRect, dragging } = this.object;
    const draggable = this.object.draggable!;
    const stepSize = this.stepSize[axis];
    if (dragging) {
      const area = this.rect!;
      const last = area[axis] + area[side] - dstRect[side];
      const grip = this.grip?.[axis] ?? dstRect[side] / 2;
      const wanted = Math.max(Math.min(pointer - grip, last), area[axis]);
      draggable.step = Math.round(wanted / stepSize);
    } else if (!draggable.steps) {
      return;
    }
    dstRect[axis] = draggable.step * stepSize;
  }

  /** An area without room for several places moves the object by pixels. */
  private stepSizeAlong(side: "width" | "height"): number {
    const { steps } = this.object.draggable!;
    if (!steps || steps < 2) return 1;
    const room = this.rect![side] - this.object.dstRect[side];
    return room > 0 ? room / (steps - 1) : 1;
  }

  private onPress(press: Press): void {
    const { draggable, dstRect, origin } = this.object;
    if (!draggable || press.button !== Input.Mouse.LEFT) return;
    const isSeized = draggable.keepsGrip && distanceToPointer(this.object, dstRect, press) === 0;
    this.grip = isSeized ? { x: press.x - origin.x - dstRect.x, y: press.y - origin.y - dstRect.y } : null;
    press.want(this.object, {
      area: draggable.rect ?? dstRect,
      axes: (["x", "y"] as const).filter((axis) => draggable[axis === "x" ? "axisX" : "axisY"] !== false),
      onTap: () => this.setPress(press),
      onPull: () => this.setPress(press),
      onLetGo: () => this.setPress(press),
    });
  }

  /** Controls are updated on demand. */
  private setPress(press: Press | null): void {
    this.press = press;
    this.object.needsUpdate = true;
    if (press) this.object.ui?.focus();
  }
}
