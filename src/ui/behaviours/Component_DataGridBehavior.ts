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
  /** Width and height of a cell; without it one item is built and measured. */
  size?: number[];
}

const UNKNOWN_WIDTH = 1;

/**
 * Shows a list as a grid of equal cells. Only the cells in view have controls, which are handed from item to item as
 * the grid scrolls; what is selected or hovered stays with the item.
 */
export class Component_DataGridBehavior extends Component_Visual<Object_DataGrid> {
  static override objectCodecBlackList = ["params", "template", "dataSource_", "listeners"];

  params: Partial<ControlDescriptor>;
  template: ItemTemplate | undefined;
  /** The controls in use, the topmost first. */
  items: Object_UIElement[] = [];
  columns: number;
  /** Before the first cell and between the cells, across and down. */
  spacing: number[];
  initialized = false;
  /** The list is to begin at its end, as soon as the grid has its size. */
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

  /** Another list starts at its top with fresh states; the same list object changes nothing. */
  set dataSource(list: unknown[] | null | undefined) {
    if (list && list === this.dataSource_.source) return;
    this.dataSource_.set(list ?? []);
    this.resize();
  }

  /** Waits for the grid to have its size. */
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

  /** Makes as many controls as the view can show at once. */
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

  /** The control that shows an item now; nothing for an item out of view. */
  itemAtIndex(index: number): Object_UIElement | undefined {
    return this.items.find((item) => item.index === index && item.visible_);
  }

  indexForItem(item: Object_UIElement): number | undefined {
    return item.index;
  }

  /** Shows the last items, once for each list: a formula may ask for it on every update. */
  scrollToEnd(): void {
    this.beginsAtEnd = !this.initialized;
    if (this.beginsAtEnd || this.hasShownEnd) return;
    this.hasShownEnd = true;
    this.updateScrollableHeight();
    this.object.scrollOffsetY = this.object.scrollableHeight ?? 0;
  }

  /** The size of a cell, the room before it, and how far it is from row to row. */
  private get cell(): { width: number; height: number; gapX: number; gapY: number; pitch: number } {
    const [width = 0, height = 0] = this.template?.size ?? [];
    const [gapX = 0, gapY = 0] = this.spacing;
    return { width, height, gapX, gapY, pitch: Math.max(1, height + gapY) };
  }

  private updateScrollableHeight(): void {
    const { object } = this;
    object.scrollableHeight = Math.max(0, (object.contentHeight ?? 0) - object.dstRect.height);
  }

  /** Hands the controls to the items in view. */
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

  /** What stays in view keeps its control, so that its texts are not drawn anew. The others go to the other end. */
  private rotateItems(first: number): void {
    const { items } = this;
    const passed = first - (items[0]?.index ?? first);
    items.unshift(...items.splice(passed % items.length));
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
    // Sizes that follow the new texts settle in a second pass.
    item.needsUpdate = false;
    item.update();
    item.update();
  }

  private hideItem(item: Object_UIElement): void {
    if (!item.visible_) return;
    item.visible = false;
    item.update();
  }

  /** Nothing when the frame has no time for it; then the next one has. */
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
