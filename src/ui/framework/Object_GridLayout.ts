import { Component_GridLayoutBehavior } from "../behaviours/Component_GridLayoutBehavior";
import { Object_LayoutElement } from "./Object_LayoutElement";

/** Holds controls in rows and columns. */
export class Object_GridLayout extends Object_LayoutElement {
  /** Before the first column, above the first row, behind each column, under each row. */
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
