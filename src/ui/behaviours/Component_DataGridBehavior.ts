import { Component_Visual } from "../../components/Component_Visual";
import { formulaValue } from "../../runtime/formulaValue";
import { Graphics, UIManager } from "../../services";
import type { ControlDescriptor } from "../framework/descriptors";
import type { Object_DataGrid } from "../framework/Object_DataGrid";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { updateClipRect } from "./clipping";
import { DataSource } from "./DataSource";
import { ListScrolling } from "./ListScrolling";

interface ItemTemplate {
  descriptor: ControlDescriptor;
  /** Width and height of a cell in pixels. Default: the size of a control built from `descriptor`. */
  size?: number[];
}

const UNKNOWN_WIDTH = 1;

/**
 * Shows a list as a grid of equal cells. Only visible cells have controls, which are reused for other items when the
 * grid scrolls. View states such as `selected` belong to the items, not to the controls.
 */
export class Component_DataGridBehavior extends Component_Visual<Object_DataGrid> {
  static override objectCodecBlackList = ["params", "template", "dataSource_", "listeners"];

  params: Partial<ControlDescriptor>;
  template: ItemTemplate | undefined;
  /** Controls of the visible items, in the order of the items. Hidden, unused controls follow. */
  items: Object_UIElement[] = [];
  columns: number;
  /** Horizontal and vertical gap in pixels, before the first cell and between cells. */
  spacing: number[];
  initialized = false;
  /** Whether to scroll to the end of the list as soon as the layout has set the size of the grid. */
  private beginsAtEnd = false;
  private hasShownEnd = false;
  private dataSource_ = new DataSource([]);
  protected override listeners = new ListScrolling();

  constructor(descriptor?: Partial<ControlDescriptor> | null) {
    super();
    this.params = descriptor ?? {};
    this.template = this.params.template as ItemTemplate | undefined;
    this.columns = this.params.columns || 1;
    this.spacing = this.params.spacing ?? [0, 0];
  }

  get dataSource(): DataSource {
    return this.dataSource_;
  }

  /**
   * Replaces the list, scrolls to its start and resets all view states. Does nothing if the grid already has this list.
   */
  set dataSource(list: unknown[] | null | undefined) {
    if (list && list === this.dataSource_.source) return;
    this.dataSource_.set(list ?? []);
    this.resize();
  }

  /** Measures a cell and loads the list. Does nothing until the layout has set the size of the grid. */
  override setup(): void {
    if (this.initialized || this.object.dstRect.width === UNKNOWN_WIDTH || !this.template) return;
    this.initialized = true;
    this.template.size ??= this.measureItem(this.template.descriptor);
    this.dataSource_.set(formulaValue<unknown[] | 0>(this.object, this.params.dataSource ?? 0) || []);
    this.resize();
    if (this.beginsAtEnd) this.scrollToEnd();
    super.setup();
  }

  override setupEventHandlers(): void {
    this.listeners.listen(this.object);
  }

  override update(): void {
    super.update();
    updateClipRect(this.object);
    if (!this.initialized) this.setup();
    if (this.initialized && this.template) this.showVisibleItems(this.template);
  }

  /** Removes all controls and scrolls to the start. The next updates create controls for the visible cells. */
  resize(): void {
    const { object } = this;
    for (const item of this.items) {
      item.dispose();
      object.removeObject(item);
    }
    this.items = [];
    const { gapY, pitch } = this.cell;
    object.contentHeight = gapY + Math.ceil(this.dataSource_.length / this.columns) * pitch;
    object.scrollOffsetY = 0;
    this.hasShownEnd = false;
    this.updateScrollableHeight();
    object.needsUpdate = true;
  }

  /** Returns the control that shows an item, or undefined if the item is out of view. */
  itemAtIndex(index: number): Object_UIElement | undefined {
    return this.items.find((item) => item.index === index && item.visible_);
  }

  indexForItem(item: Object_UIElement): number | undefined {
    return item.index;
  }

  /** Scrolls to the end, but only once for each list, because formulas may call this method in every update. */
  scrollToEnd(): void {
    this.beginsAtEnd = !this.initialized;
    if (this.beginsAtEnd || this.hasShownEnd) return;
    this.hasShownEnd = true;
    this.updateScrollableHeight();
    this.object.scrollOffsetY = this.object.scrollableHeight ?? 0;
  }

  /** Size of a cell and of the gaps between cells in pixels. `pitch` is the distance from one row to the next. */
  private get cell(): { width: number; height: number; gapX: number; gapY: number; pitch: number } {
    const [width = 0, height = 0] = this.template?.size ?? [];
    const [gapX = 0, gapY = 0] = this.spacing;
    return { width, height, gapX, gapY, pitch: Math.max(1, height + gapY) };
  }

  private updateScrollableHeight(): void {
    const { object } = this;
    object.scrollableHeight = Math.max(0, (object.contentHeight ?? 0) - object.dstRect.height);
  }

  /** Shows each visible item in a control. Builds missing controls and hides unused ones. */
  private showVisibleItems(template: ItemTemplate): void {
    this.updateScrollableHeight();
    const { object } = this;
    const { pitch } = this.cell;
    const offset = Math.min(object.scrollOffsetY ?? 0, object.scrollableHeight ?? 0);
    const firstRow = Math.floor(offset / pitch);
    const endRow = Math.ceil((offset + object.dstRect.height) / pitch);
    const end = Math.min(endRow * this.columns, this.dataSource_.length);
    const first = firstRow * this.columns;
    this.rotateItems(first);
    let used = 0;
    object.rIndex = 0;
    for (let index = first; index < end; index++) {
      const item = this.items[used] ?? this.tryAddItem(template);
      if (!item) break;
      this.showItem(item, index, offset);
      object.rIndex = Math.max(object.rIndex, item.rIndex);
      used++;
    }
    for (const item of this.items.slice(used)) this.hideItem(item);
  }

  /**
   * Moves controls that have scrolled out of view to the opposite end of `items` for reuse. Visible controls keep their
   * items, so their texts are not drawn again.
   */
  private rotateItems(first: number): void {
    const { items } = this;
    const shift = first - (items[0]?.index ?? first);
    items.unshift(...items.splice(shift % items.length));
  }

  private showItem(item: Object_UIElement, index: number, offset: number): void {
    const { width, gapX, gapY, pitch } = this.cell;
    const { data, viewData } = this.dataSource_.itemAt(index);
    if (item.data[0] !== data || item.index !== index) item.needsUpdate = true;
    item.data[0] = data;
    item.index = index;
    item.ui.viewData = viewData;
    item.dstRect.x = gapX + (index % this.columns) * (width + gapX);
    item.dstRect.y = gapY + Math.floor(index / this.columns) * pitch - offset;
    item.visible = true;
    if (this.object.clipRect) item.clipRect = this.object.clipRect;
    if (!item.needsUpdate) return;
    item.needsUpdate = false;
    item.update();
    // Update again, because some sizes depend on the texts that the first update sets.
    item.update();
  }

  private hideItem(item: Object_UIElement): void {
    if (!item.visible_) return;
    item.visible = false;
    item.update();
  }

  /** Builds a control for one more cell, or returns null if this frame has no time left. */
  private tryAddItem({ descriptor }: ItemTemplate): Object_UIElement | null {
    if (!Graphics.tryBeginBuilding()) {
      this.object.needsUpdate = true;
      return null;
    }
    const item = this.buildItem(descriptor);
    const { width, height } = this.cell;
    item.dstRect.width = width;
    item.dstRect.height = height;
    this.items.push(item);
    return item;
  }

  private measureItem(descriptor: ControlDescriptor): number[] {
    const item = this.buildItem(descriptor);
    item.index = 0;
    item.update();
    const { width, height } = item.dstRect;
    item.dispose();
    this.object.removeObject(item);
    return [width, height];
  }

  private buildItem(descriptor: ControlDescriptor): Object_UIElement {
    return UIManager.createControlFromDescriptor(descriptor, this.object);
  }
}
