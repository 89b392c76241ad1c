import type { GraphicObject } from "../engine/graphics/GraphicObject";
import type { NamedHandler } from "../engine/platform/CallBack";
import { Component } from "./Component";
import type { DisplayObject, PlacedObject } from "./DisplayObject";
import { applyLayoutRect, parentPosition } from "./placement";

/**
 * Calculates an object's position on the screen. Base class of components that draw the object or need this position.
 */
export class Component_Visual<Host extends DisplayObject = DisplayObject> extends Component<Host> {
  /**
   * Id of the drawable, which decides the drawing order for equal `z`. Saved games contain this id, but not the
   * drawable.
   */
  drawableId: number | null = null;
  /** Called once, when a picture that loaded late may have changed the object's size. */
  onSized?: NamedHandler | null;

  /** Whether the object's picture has not loaded, so that its size may still change. */
  get isProvisional(): boolean {
    return false;
  }

  /** Makes the next update create a new drawable. */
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

  /** Gives a new drawable the id of the old one, so that the drawing order stays the same. */
  protected restoreDrawableId(drawable: GraphicObject): void {
    this.drawableId ??= drawable.id;
    if (this.drawableId === drawable.id) return;
    drawable.id = this.drawableId;
    drawable.onDataBundleRestore();
  }

  /**
   * Copies the drawable's position in the drawing order to the object, because events reach the topmost object first.
   */
  protected trackDrawingOrder(drawable: GraphicObject | null): void {
    if (!drawable) return;
    drawable.onIndexChange = (index) => {
      this.object.rIndex = index;
      this.object.needsUpdate = true;
    };
  }

  /** Requests an update in the next frame, because a layout only updates controls that request it. */
  protected requestNextUpdate(): void {
    if (this.object.visible) this.object.needsUpdate = true;
  }

  protected notifySized(): void {
    const { onSized } = this;
    this.onSized = null;
    onSized?.(this.object);
  }

  /** Returns the z-index of the drawable. The z-index of a sub-object is relative to its parent. */
  protected screenZ(): number {
    const parent = this.object.parent as PlacedObject | null;
    return (this.object.zIndex ?? 0) + (parent?.zIndex ?? 0);
  }
}
