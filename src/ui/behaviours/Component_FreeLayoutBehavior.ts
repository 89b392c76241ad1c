/*
 * Updates the children, placing those that are centred or end-aligned from the layout's current
 * size, and then lets the layout grow around the start-aligned ones. Growth therefore reaches the
 * aligned children only at the next update.
 */
import type { Object_UIElement } from "../framework/Object_UIElement";
import { LayoutAlignment } from "../values/enumerations";
import { Component_LayoutBehavior } from "./Component_LayoutBehavior";

/** Layout that keeps the positions of its children, except those that are centred or aligned to the end. */
export class Component_FreeLayoutBehavior extends Component_LayoutBehavior {
  override update(): void {
    super.update();
    this.updateChildren();
    this.sizeToFit();
  }

  /** Enlarges the layout so that each start-aligned child would fit in the top left corner. */
  sizeToFit(): void {
    const { dstRect, sizeToFit, subObjects } = this.object;
    if (!sizeToFit) return;
    for (const control of subObjects as (Object_UIElement | null)[]) {
      if (!control) continue;
      const { alignmentX, alignmentY, dstRect: rect, margin } = control;
      // The width only grows, and a width of 0 counts as 1. With margins of 10 and a child 100
      // wide, a layout of 80 becomes 120. The child's own x is not included.
      if (!alignmentX) dstRect.width = Math.max(margin.left + rect.width + margin.right, dstRect.width || 1);
      if (!alignmentY)
        dstRect.height = Math.max(margin.top + rect.height + margin.bottom, dstRect.height || 1);
    }
  }

  override updateControl(control: Object_UIElement): void {
    super.updateControl(control);
    const { alignmentX, alignmentY, dstRect, margin, zoom } = control;
    const { width, height } = this.object.dstRect;
    const outerZoom = this.object.zoom;
    if (alignmentX === LayoutAlignment.CENTER) {
      dstRect.x = (width - (dstRect.width + margin.right + margin.left)) / 2;
    } else if (alignmentX === LayoutAlignment.END) {
      // Both sizes are scaled before subtracting: width 200 at zoom 2, with a child of 50 plus
      // margin 10 at zoom 2, gives 400 - 120 = 280.
      dstRect.x = width * outerZoom.x - (dstRect.width + margin.right) * zoom.x;
    }
    if (alignmentY === LayoutAlignment.CENTER) {
      dstRect.y = (height * outerZoom.y - (dstRect.height + margin.bottom + margin.top) * zoom.y) / 2;
    } else if (alignmentY === LayoutAlignment.END) {
      dstRect.y = height - (dstRect.height + margin.bottom);
    }
  }
}
