import { Component_Visual } from "../../components/Component_Visual";
import { removeFirst } from "../../engine/platform/lists";
import { UIManager } from "../../services";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { LayoutManagementMode, UpdateBehavior } from "../values/enumerations";
import { updateClipRect } from "./clipping";

/**
 * Base of the layouts: updates those children that need it and places them, in list order. Children whose size
 * depends on their own children settle within a few passes; a screen at rest costs one test for each child.
 */
export class Component_LayoutBehavior extends Component_Visual<Object_UIElement> {
  /** Summed up size of the children with their margins; kept only for layouts that scroll. */
  contentSize = { width: 0, height: 0 };
  /** JUST_IN_TIME until the children are there. */
  managementMode: number = LayoutManagementMode.NORMAL;

  override update(): void {
    super.update();
    if (this.managementMode === LayoutManagementMode.JUST_IN_TIME && this.object.visible)
      this.createChildren();
    this.updateContentSize();
    this.updateScroll();
    updateClipRect(this.object);
    // Raised again by the children: a layout counts as drawn as high as its topmost child.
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

  updateScroll(): void {
    const { object } = this;
    if (!object.scrollable) return;
    object.scrollableHeight = Math.max(0, this.contentSize.height - object.dstRect.height);
    object.scrollOffsetY = Math.max(0, Math.min(object.scrollOffsetY ?? 0, object.scrollableHeight));
  }

  /** Updates and places the children from an index on, and hides the others; disposed ones leave the layout. */
  protected updateChildren(firstIndex = 0, endIndex = Number.POSITIVE_INFINITY): void {
    const children = this.object.subObjects as (Object_UIElement | null)[];
    children.forEach((control, place) => {
      if (control) setOnPage(control, place >= firstIndex && place < endIndex);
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

  /** Gives the child at an index its place, where `updateControl` has not done so. */
  protected afterControlUpdate(_control: Object_UIElement, _index: number): void {}

  /** Brings one child up to date, if something changed. */
  updateControl(control: Object_UIElement): void {
    const { object } = this;
    // What nobody sees may rest; it is marked when it is shown.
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

/** The child keeps records of its own: what recolours it must not recolour the whole layout. */
function inheritProperties(control: Object_UIElement, layout: Object_UIElement): void {
  control.ui.enabled = layout.ui.enabled;
  control.opacity = layout.opacity;
  control.angle = layout.angle;
  control.zoom.setFromObject(layout.zoom);
  control.anchor.setFromObject(layout.anchor);
  control.color.setFromObject(layout.color);
  control.tone.setFromObject(layout.tone);
}
