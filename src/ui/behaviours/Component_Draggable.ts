import { Component } from "../../components/Component";
import type { Component_EventEmitter } from "../../components/Component_EventEmitter";
import type { Coordinates, DisplayObject } from "../../components/DisplayObject";
import type { Press } from "../../components/Press";
import { distanceToPointer } from "../../components/pointer";
import type { Rect } from "../../engine/platform/Rect";
import { Input } from "../../services";
import type { Component_UIBehavior } from "./Component_UIBehavior";
import { GlobalListeners, removeListenersOf } from "./GlobalListeners";

export interface DraggableRecord {
  /** Drag area in the coordinates of the object's parent. Default: the object's own rectangle. */
  rect?: Rect | null;
  axisX?: boolean;
  axisY?: boolean;
  /** Number of snap positions on each axis. If omitted, the object snaps to whole pixels. */
  steps?: number;
  /** Whether the grabbed point stays under the pointer. Otherwise, the object moves its centre to the pointer. */
  keepsGrip?: boolean;
  /** Index of the current snap position. Without `steps`, the current position in pixels. */
  step: number;
}

/** Events of a drag. "drag" and "dragEnd" contain the pointer position in the coordinates of the object's parent. */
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

/** Lets the player drag an object within its drag area. A tap in the area moves the object there. */
export class Component_Draggable extends Component<DraggableObject> {
  static override objectCodecBlackList = ["listeners", "press"];

  /** Pointer position at the last update of a drag, in the coordinates of the object's parent. */
  mx = 0;
  my = 0;
  /** Distance in pixels between two neighbouring snap positions. */
  stepSize = { x: 0, y: 0 };
  rect: Rect | null = null;
  /** Press that drags the object; null if the object is not being dragged. */
  private press: Press | null = null;
  /** Grabbed point, relative to the object's top left corner. Null means the centre of the object. */
  private grip: Coordinates | null = null;
  protected override listeners = new GlobalListeners();

  override setupEventHandlers(): void {
    this.listeners.replaceHandlers(this.object, { press: ({ press }) => this.onPress(press) });
  }

  override dispose(): void {
    super.dispose();
    removeListenersOf(this.object, ["mouseMoved", "mouseDown"]);
  }

  override update(): void {
    // The component may have been added after the setup of its object.
    if (!this.isSetup) this.setup();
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

  /** Emits "dragStart" and "drag" during a drag. Sets `dragging` to false one frame after the drag has ended. */
  updateDragging(): void {
    if (this.press) this.trackPointer(this.press);
    else this.object.dragging = false;
  }

  /** Ends the drag. Called in the frame of the release, so that "dragEnd" is emitted before the next tap is handled. */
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
      const position = Math.max(Math.min(pointer - grip, last), area[axis]);
      draggable.step = Math.round(position / stepSize);
    } else if (!draggable.steps) {
      return;
    }
    dstRect[axis] = draggable.step * stepSize;
  }

  /**
   * Returns the distance in pixels between two snap positions: 1 without `steps`, or if the object fills the drag area.
   */
  private stepSizeAlong(side: "width" | "height"): number {
    const { steps } = this.object.draggable!;
    if (!steps || steps < 2) return 1;
    const space = this.rect![side] - this.object.dstRect[side];
    return space > 0 ? space / (steps - 1) : 1;
  }

  private onPress(press: Press): void {
    const { draggable, dstRect, origin, ui } = this.object;
    if (!draggable || press.button !== Input.Mouse.LEFT) return;
    const area = draggable.rect ?? dstRect;
    if (ui?.enabled === false) {
      // Still claim the press, so that it does not reach the objects beneath.
      press.want(this.object, { area });
      return;
    }
    const isSeized = draggable.keepsGrip && distanceToPointer(this.object, dstRect, press) === 0;
    this.grip = isSeized ? { x: press.x - origin.x - dstRect.x, y: press.y - origin.y - dstRect.y } : null;
    press.want(this.object, {
      area,
      axes: (["x", "y"] as const).filter((axis) => draggable[axis === "x" ? "axisX" : "axisY"] !== false),
      onTap: () => this.setPress(press),
      onPull: () => this.setPress(press),
      onLetGo: () => this.setPress(press),
    });
  }

  /**
   * Starts a drag and focuses the object, or ends the drag if `press` is null. Requests an update, because only changed
   * controls are updated.
   */
  private setPress(press: Press | null): void {
    this.press = press;
    this.object.needsUpdate = true;
    if (press) this.object.ui?.focus();
  }
}
