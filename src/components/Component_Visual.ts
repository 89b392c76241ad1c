import type { GraphicObject } from "../engine/graphics/GraphicObject";
import type { NamedHandler } from "../engine/platform/CallBack";
import { Component } from "./Component";
import type { DisplayObject, PlacedObject } from "./DisplayObject";
import { applyLayoutRect, parentPosition } from "./placement";

/** Base of the components that show an object through a drawable: finds out where on the screen the object is. */
export class Component_Visual<Host extends DisplayObject = DisplayObject> extends Component<Host> {
  /** The drawable's place among those of the same `z`. A saved game keeps this in place of the drawable. */
  drawableId: number | null = null;
  /** Told once that a picture has come late and has given the object its size. */
  onSized?: NamedHandler | null;

  /** Whether the object has its size only for want of its picture. */
  get isProvisional(): boolean {
    return false;
  }

  /** The next update sets it up again, with a new drawable. */
  override onDataBundleRestore(): void {
    this.isSetup = false;
  }

  override update(): void {
    this.updateOrigin();
    applyLayoutRect(this.object);
  }

  updateOrigin(): void {
    const { object } = this;
    const { x, y } = parentPosition(object);
    object.origin.x = x + object.offset.x;
    object.origin.y = y + object.offset.y;
  }

  /** Gives a new drawable its place. */
  protected restoreDrawableId(drawable: GraphicObject): void {
    this.drawableId ??= drawable.id;
    if (this.drawableId === drawable.id) return;
    drawable.id = this.drawableId;
    drawable.onDataBundleRestore();
  }

  /** Events reach the topmost object first, so the object has to know the place of its drawable. */
  protected trackDrawingOrder(drawable: GraphicObject | null): void {
    if (!drawable) return;
    drawable.onIndexChange = (index) => {
      this.object.rIndex = index;
      this.object.needsUpdate = true;
    };
  }

  /** For what changes by itself: a layout updates only those controls that are marked. What nobody sees may rest. */
  protected requestNextUpdate(): void {
    if (this.object.visible) this.object.needsUpdate = true;
  }

  protected notifySized(): void {
    const { onSized } = this;
    this.onSized = null;
    onSized?.(this.object);
  }

  /** The drawing order of a sub-object counts from that of its parent. */
  protected screenZ(): number {
    const parent = this.object.parent as PlacedObject | null;
    return (this.object.zIndex ?? 0) + (parent?.zIndex ?? 0);
  }
}
