import type { Object_GridLayout } from "../framework/Object_GridLayout";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { Component_LayoutBehavior } from "./Component_LayoutBehavior";

/**
 * Layout in rows and columns that shows one page of children at a time. A cell is as large as its child, so all
 * children should have the same size. If `rows` or `columns` is missing, the children are not updated.
 */
export class Component_GridLayoutBehavior extends Component_LayoutBehavior {
  /** Column and row of the next child. */
  column = 0;
  row = 0;

  override update(): void {
    super.update();
    const { columns = 0, listOffset = 0, rows = 0 } = this.object as Object_GridLayout;
    this.row = 0;
    this.column = 0;
    const cells = rows * columns;
    if (cells) this.updateChildren(listOffset * cells, (listOffset + 1) * cells);
  }

  override updateControl(control: Object_UIElement): void {
    // Set the index before the child's update, since its formulas may use the index.
    control.index = this.object.subObjects.indexOf(control);
    super.updateControl(control);
    if (control.disposed) return;
    const { cellSpacing, dstRect, sizeToFit } = this.object as Object_GridLayout;
    const [left = 0, top = 0, gapX = 0, gapY = 0] = cellSpacing;
    const { dstRect: rect } = control;
    rect.x = left + this.column * (rect.width + gapX);
    rect.y = top + this.row * (rect.height + gapY);
    // If the child has moved, update it again, so that it appears at its new position in this frame.
    if (control.needsUpdate) {
      control.needsUpdate = false;
      control.update();
    }
    if (sizeToFit) {
      dstRect.width = Math.max(rect.x + rect.width + gapX, dstRect.width);
      dstRect.height = Math.max(rect.y + rect.height + gapY, dstRect.height);
    }
  }

  protected override afterControlUpdate(): void {
    const { columns = 1 } = this.object as Object_GridLayout;
    this.column++;
    if (this.column < columns) return;
    this.column = 0;
    this.row++;
  }
}
