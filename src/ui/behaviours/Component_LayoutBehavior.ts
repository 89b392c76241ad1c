import { Component_Visual } from "../../components/Component_Visual";
import { removeFirst } from "../../engine/platform/lists";
import { UIManager } from "../../services";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { LayoutManagementMode, UpdateBehavior } from "../values/enumerations";
import { updateClipRect } from "./clipping";

/**
 * Base of the layouts. Updates the children whose `needsUpdate` is set. Subclasses position the children. Sizes that
 * depend on nested children may take a few frames to settle.
 */
export class Component_LayoutBehavior extends Component_Visual<Object_UIElement> {
  /** Total width and total height of all children with their margins. Updated only by scrollable layouts. */
  contentSize = { width: 0, height: 0 };
  /** `JUST_IN_TIME` means that the children will be created when the layout is first visible. */
  managementMode: number = LayoutManagementMode.NORMAL;

  override update(): void {
    super.update();
    if (this.managementMode === LayoutManagementMode.JUST_IN_TIME && this.object.visible)
      this.createChildren();
    this.updateContentSize();
    this.updateScroll();
    updateClipRect(this.object);
    // Start at 0: `updateControl` raises `rIndex` to the highest `rIndex` of the children.
    this.object.rIndex = 0;
  }

  private createChildren(): void {
    this.managementMode = LayoutManagementMode.NORMAL;
    UIManager.createChildren(this.object);
    this.object.ui.prepare();
  }

  updateContentSize(): void {
    const { object, contentSize } = this;
    if (!object.scrollable) return;
    contentSize.width = 0;
    contentSize.height = 0;
    for (const control of object.controls ?? []) {
      if (!control) continue;
      const { dstRect, margin } = control;
      contentSize.width += margin.left + dstRect.width + margin.right;
      contentSize.height += margin.top + dstRect.height + margin.bottom;
    }
    object.contentWidth = contentSize.width;
    object.contentHeight = contentSize.height;
  }

  /** Updates the scrollable height, and limits the scroll offset to it. */
  updateScroll(): void {
    const { object } = this;
    if (!object.scrollable) return;
    object.scrollableHeight = Math.max(0, this.contentSize.height - object.dstRect.height);
    object.scrollOffsetY = Math.max(0, Math.min(object.scrollOffsetY ?? 0, object.scrollableHeight));
  }

  /**
   * Updates and positions the children from `firstIndex` up to, but not including, `endIndex`, and hides all others.
   * Removes disposed children in this range.
   */
  protected updateChildren(firstIndex = 0, endIndex = Number.POSITIVE_INFINITY): void {
    const children = this.object.subObjects as (Object_UIElement | null)[];
    children.forEach((control, index) => {
      if (control) setOnPage(control, index >= firstIndex && index < endIndex);
    });
    let index = firstIndex;
    while (index < children.length && index < endIndex) {
      const control = children[index];
      if (control && !control.disposed) this.updateControl(control);
      if (control?.disposed) {
        this.removeControl(control);
      } else {
        if (control) this.afterControlUpdate(control, index);
        index++;
      }
    }
  }

  /** Called after the update of each child. Some layouts position the child here, others in `updateControl`. */
  protected afterControlUpdate(_control: Object_UIElement, _index: number): void {}

  /** Copies inherited values to a child, then updates the child if its `needsUpdate` is set. */
  updateControl(control: Object_UIElement): void {
    const { object } = this;
    // Update a continuous control in every frame, except in a hidden layout: showing the layout triggers an update.
    if (control.updateBehavior === UpdateBehavior.CONTINUOUS && object.visible) control.needsUpdate = true;
    if (control.inheritProperties) inheritProperties(control, object);
    if (object.clipRect && !control.clipsContent) control.clipRect = object.clipRect;
    if (control.needsUpdate) {
      control.needsUpdate = false;
      control.update();
    }
    object.rIndex = Math.max(object.rIndex, control.rIndex);
  }

  private removeControl(control: Object_UIElement): void {
    this.object.removeObject(control);
    if (this.object.controls) removeFirst(this.object.controls, control);
  }
}

function setOnPage(control: Object_UIElement, isOnPage: boolean): void {
  if (isOnPage === !control.isOnOtherPage) return;
  control.isOnOtherPage = !isOnPage;
  control.needsUpdate = true;
  if (!isOnPage) control.update();
}

/** Copies the values instead of sharing objects, so that recolouring a child does not recolour the layout. */
function inheritProperties(control: Object_UIElement, layout: Object_UIElement): void {
  control.ui.enabled = layout.ui.enabled;
  if (control.inheritProperties !== "exceptOpacity") control.opacity = layout.opacity;
  control.angle = layout.angle;
  control.zoom.setFromObject(layout.zoom);
  control.anchor.setFromObject(layout.anchor);
  control.color.setFromObject(layout.color);
  control.tone.setFromObject(layout.tone);
}
