import { Component } from "../../components/Component";
import type { Component_EventEmitter, EventData } from "../../components/Component_EventEmitter";
import type { DisplayObject } from "../../components/DisplayObject";
import type { Rect } from "../../engine/platform/Rect";
import { Input } from "../../services";
import type { Component_UIBehavior } from "./Component_UIBehavior";
import { GlobalListeners } from "./GlobalListeners";
import { isButtonHeld, isPointerOver } from "./pointer";

export interface DraggableRecord {
  /** The drag area, in the pixels of the object's parent; without one the object's own rectangle. */
  rect?: Rect | null;
  axisX?: boolean;
  axisY?: boolean;
  /** Number of places along an axis that the object snaps to; without it, it moves by pixels. */
  steps?: number;
  /** The current place, or without steps the position in pixels. */
  step: number;
}

interface DraggableObject extends DisplayObject {
  draggable?: DraggableRecord;
  dragging?: boolean;
  events?: Component_EventEmitter;
  focusable?: boolean;
  ui?: Component_UIBehavior;
}

type Axis = "x" | "y";

/**
 * Lets the left button or a finger drag an object inside its drag area; a press anywhere in the area brings it
 * there. Raises "dragStart", "drag" and "dragEnd" on the object's events.
 */
export class Component_Draggable extends Component<DraggableObject> {
  static override objectCodecBlackList = ["listeners"];

  /** Where the pointer was at the last update, in the pixels of the object's parent. */
  mx = 0;
  my = 0;
  /** Pixels from one place to the next. */
  stepSize = { x: 0, y: 0 };
  rect: Rect | null = null;
  /** A press that no update has seen yet. */
  private isPressed = false;
  private listeners = new GlobalListeners();

  /** Controls are updated on demand: they must be while the pointer matters to them. */
  override setupEventHandlers(): void {
    this.listeners.listen(this.object, {
      mouseDown: (event: EventData) => {
        if (!this.markUnderPointer(false)) return;
        this.isPressed ||= !event.isContinued;
        // A list beneath must not move with the finger as well.
        event.isDragged = true;
      },
      mouseMoved: () => {
        this.markUnderPointer(this.object.dragging === true);
      },
    });
  }

  override dispose(): void {
    super.dispose();
    this.listeners.stop();
  }

  override update(): void {
    const { draggable } = this.object;
    if (!draggable) return;
    this.rect = draggable.rect ?? this.object.dstRect;
    this.updateStepSize();
    this.updateDragging();
    if (draggable.axisX !== false) this.updateAxisX();
    if (draggable.axisY !== false) this.updateAxisY();
  }

  updateStepSize(): void {
    this.stepSize.x = this.stepSizeAlong("width");
    this.stepSize.y = this.stepSizeAlong("height");
  }

  updateDragging(): void {
    const { isPressed, object } = this;
    this.isPressed = false;
    if (object.focusable && !object.ui?.focused) return;
    const x = Input.Mouse.x - object.origin.x;
    const y = Input.Mouse.y - object.origin.y;
    const isHeld = isButtonHeld(Input.Mouse.LEFT);
    const hasMoved = x !== this.mx || y !== this.my;
    if (isHeld && (isPressed || hasMoved) && isPointerOver(object, this.rect!)) {
      if (!object.dragging) {
        object.dragging = true;
        object.events?.emit("dragStart", object);
      }
      object.events?.emit("drag", object);
    } else if (!isHeld && object.dragging) {
      object.dragging = false;
      object.events?.emit("dragEnd", object);
    }
    this.mx = x;
    this.my = y;
  }

  updateAxisX(): void {
    this.updateAxis("x", "width", this.mx);
  }

  updateAxisY(): void {
    this.updateAxis("y", "height", this.my);
  }

  private updateAxis(axis: Axis, side: "width" | "height", pointer: number): void {
    const { dstRect, dragging } = this.object;
    const draggable = this.object.draggable!;
    const stepSize = this.stepSize[axis];
    if (dragging) {
      const area = this.rect!;
      const last = area[axis] + area[side] - dstRect[side];
      const wanted = Math.max(Math.min(pointer - dstRect[side] / 2, last), area[axis]);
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

  private markUnderPointer(isDragging: boolean): boolean {
    const { object } = this;
    const isConcerned = isDragging || isPointerOver(object, object.draggable?.rect ?? object.dstRect);
    if (isConcerned) object.needsUpdate = true;
    return isConcerned;
  }
}
