import type { Object_UIElement } from "../framework/Object_UIElement";
import { LayoutAlignment } from "../values/enumerations";
import { Component_LayoutBehavior } from "./Component_LayoutBehavior";

/**
 * Layout that distributes its children evenly: horizontally from edge to edge (`orientation` 0), or in rows of equal
 * height (1). Updates all children in every update, not only those that have changed.
 */
export class Component_SpreadLayoutBehavior extends Component_LayoutBehavior {
  constructor(public orientation = 0) {
    super();
  }

  override update(): void {
    super.update();
    this.updateChildren();
  }

  override updateControl(control: Object_UIElement): void {
    const needsUpdate = control.needsUpdate;
    super.updateControl(control);
    if (!needsUpdate) control.update();
  }

  protected override afterControlUpdate(control: Object_UIElement, index: number): void {
    const { alignmentX, alignmentY, dstRect, margin } = control;
    const { width, height } = this.object.dstRect;
    const count = this.object.subObjects.length;
    if (this.orientation === 0) {
      dstRect.x = count > 1 ? Math.floor((width - dstRect.width) / (count - 1)) * index : 0;
      if (alignmentY === LayoutAlignment.CENTER) {
        dstRect.y = Math.round((height - (dstRect.height + margin.top + margin.bottom)) / 2);
      }
    } else {
      dstRect.y = Math.floor(height / count) * index;
      if (alignmentX === LayoutAlignment.CENTER) {
        dstRect.x = Math.round((width - (dstRect.width + margin.left + margin.right)) / 2);
      }
    }
  }
}
