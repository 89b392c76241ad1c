import { Component_GridLayoutBehavior } from "../behaviours/Component_GridLayoutBehavior";
import { Object_LayoutElement } from "./Object_LayoutElement";

export class Object_GridLayout extends Object_LayoutElement {
  /** Space in pixels: before the first column, above the first row, after each column, below each row. */
  cellSpacing: number[] = [0, 0, 0, 0];

  constructor(
    x?: number,
    y?: number,
    width?: number,
    height?: number,
    public rows?: number,
    public columns?: number,
  ) {
    super(new Component_GridLayoutBehavior(), x, y, width, height);
  }
}
