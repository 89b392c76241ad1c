import type { Object_UIElement } from "../framework/Object_UIElement";
import { LayoutAlignment } from "../values/enumerations";
import { Component_LayoutBehavior } from "./Component_LayoutBehavior";
import { ListScrolling } from "./ListScrolling";

/** Fields of rectangles, margins and controls that describe the horizontal axis. */
const HORIZONTAL = {
  position: "x",
  size: "width",
  before: "left",
  after: "right",
  alignment: "alignmentX",
} as const;
const VERTICAL = {
  position: "y",
  size: "height",
  before: "top",
  after: "bottom",
  alignment: "alignmentY",
} as const;

/**
 * Layout that stacks its children horizontally (`orientation` 0) or vertically (1). The alignment of a child selects
 * its group: at the start, in the centre or at the end. Resizable children share the remaining space. A vertical stack
 * can scroll the group at the start.
 */
export class Component_StackLayoutBehavior extends Component_LayoutBehavior {
  static override objectCodecBlackList = ["listeners"];

  /** Offsets in pixels for the next child of each group: at the start, at the end and in the centre. */
  private start = 0;
  private end = 0;
  private center = 0;
  private centerSize = 0;
  protected override listeners = new ListScrolling();

  constructor(public orientation = 0) {
    super();
  }

  private get isVertical(): boolean {
    return this.orientation !== 0;
  }

  private get mainAxis(): typeof HORIZONTAL | typeof VERTICAL {
    return this.isVertical ? VERTICAL : HORIZONTAL;
  }

  private get crossAxis(): typeof HORIZONTAL | typeof VERTICAL {
    return this.isVertical ? HORIZONTAL : VERTICAL;
  }

  /** Positions the children before the first frame. */
  override setup(): void {
    super.setup();
    this.update();
  }

  override setupEventHandlers(): void {
    if (this.object.scrollable) this.listeners.listen(this.object);
  }

  override update(): void {
    super.update();
    const { object } = this;
    this.start = this.isVertical ? -(object.scrollOffsetY ?? 0) : 0;
    this.end = 0;
    this.center = 0;
    this.centerSize = this.measureCenteredGroup();
    if (object.sizeToFit && !this.isVertical) this.sizeToFitHorizontal();
    this.updateChildren(object.listOffset ?? 0);
    if (object.sizeToFit && this.isVertical) this.sizeToFitVertical();
  }

  /** In a vertical stack, makes the child visible before its update. The child's own formulas may hide it again. */
  override updateControl(control: Object_UIElement): void {
    if (this.isVertical) control.visible = true;
    super.updateControl(control);
  }

  protected override afterControlUpdate(control: Object_UIElement): void {
    if (isResizable(control)) this.placeResizable(control);
    else this.placeFixed(control);
  }

  private placeFixed(control: Object_UIElement): void {
    const { dstRect, margin } = control;
    const { position, size, before, after, alignment } = this.mainAxis;
    const space = this.object.dstRect[size];
    if (control[alignment] === LayoutAlignment.END) {
      this.end += margin[after];
      dstRect[position] = space - dstRect[size] - this.end;
      this.end += dstRect[size] + margin[before];
    } else if (control[alignment] === LayoutAlignment.CENTER) {
      dstRect[position] = this.center + (space - this.centerSize) / 2;
      this.center += dstRect[size] + margin[after];
    } else {
      this.start += margin[before];
      dstRect[position] = this.start;
      this.start += dstRect[size] + margin[after];
    }
    this.placeOnCrossAxis(control);
  }

  private placeOnCrossAxis(control: Object_UIElement): void {
    const { dstRect, margin } = control;
    const { position, size, before, after, alignment } = this.crossAxis;
    if (control[alignment] !== LayoutAlignment.CENTER) {
      dstRect[position] = margin[before];
      return;
    }
    // Only a horizontal stack includes the margins when it centres a child.
    const margins = this.isVertical ? 0 : margin[before] + margin[after];
    dstRect[position] = Math.round((this.object.dstRect[size] - (dstRect[size] + margins)) / 2);
  }

  private placeResizable({ dstRect, margin }: Object_UIElement): void {
    const main = this.mainAxis;
    const cross = this.crossAxis;
    const share = this.calculateDynamicSize();
    dstRect[cross.position] = margin[cross.before];
    dstRect[cross.size] = this.object.dstRect[cross.size] - margin[cross.after] - margin[cross.before];
    dstRect[main.position] = this.start + margin[main.before];
    dstRect[main.size] = share - margin[main.after] - margin[main.before];
    this.start += share;
  }

  /** Returns the space for one resizable child, including its margins: an equal share of the remaining space. */
  calculateDynamicSize(): number {
    const { size, before, after } = this.mainAxis;
    let space = this.object.dstRect[size];
    let count = 0;
    for (const control of this.object.subObjects as (Object_UIElement | null)[]) {
      if (!control) continue;
      if (isResizable(control)) count++;
      else space -= control.margin[before] + control.dstRect[size] + control.margin[after];
    }
    return Math.round(space / count);
  }

  private measureCenteredGroup(): number {
    const { size, after, alignment } = this.mainAxis;
    let sum = 0;
    for (const control of this.object.subObjects as (Object_UIElement | null)[]) {
      if (!control || control[alignment] !== LayoutAlignment.CENTER || isResizable(control)) continue;
      sum += control.dstRect[size] + control.margin[after];
    }
    return sum;
  }

  /** Enlarges the layout to fit its start-aligned children. Called before the children are positioned. */
  private sizeToFitHorizontal(): void {
    const { dstRect, listOffset, subObjects } = this.object;
    let width = 0;
    for (let index = listOffset ?? 0; index < subObjects.length; index++) {
      const control = subObjects[index] as Object_UIElement | null;
      if (!control) continue;
      const { margin, dstRect: rect } = control;
      if (!control.alignmentX) width += margin.left + rect.width + margin.right;
      if (!control.alignmentY)
        dstRect.height = Math.max(margin.top + rect.height + margin.bottom, dstRect.height);
    }
    dstRect.width = Math.max(width, dstRect.width);
  }

  /** Enlarges the layout until all children fit. Called after the children have been positioned. */
  private sizeToFitVertical(): void {
    const { dstRect, subObjects } = this.object;
    for (const control of subObjects as (Object_UIElement | null)[]) {
      if (!control) continue;
      const { margin, dstRect: rect } = control;
      dstRect.width = Math.max(rect.x + rect.width + margin.right, dstRect.width || 1);
      dstRect.height = Math.max(rect.y + rect.height + margin.bottom, dstRect.height || 1);
    }
  }
}

function isResizable({ resizable, sizeToFit }: Object_UIElement): boolean {
  return Boolean(resizable) && !sizeToFit;
}
