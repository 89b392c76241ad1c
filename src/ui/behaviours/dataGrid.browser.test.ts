/*
 * Checks how a data grid shows a long list with few controls: which rows exist, where they are,
 * what is drawn and how it scrolls. `buildGrid` puts a grid into a clipping box of 200 by 300
 * pixels, and `showItem` fills each row's label from the row's data. In most tests a row is 45
 * high with a spacing of 10, so item n starts at 10 + 55n minus the scroll offset, and the
 * expected values follow from this. A new offset or list takes effect on the rows in the next
 * `runFrame`.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import {
  createControl,
  holdPointer,
  openTestInterface,
  releasePointer,
  runFrame,
  settleLayout,
} from "../../../tests/testInterface";
import { drawnBounds } from "../../../tests/testScreen";
import type { Press } from "../../components/Press";
import { Color } from "../../engine/platform/Color";
import { formula } from "../../runtime/Formula";
import { GlobalEventManager, Graphics, Input } from "../../services";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_DataGrid } from "../framework/Object_DataGrid";
import type { Object_Text } from "../framework/Object_Text";
import type { Object_UIElement } from "../framework/Object_UIElement";

beforeEach(() => openTestInterface());

/**
 * Runs on the label, but the item is stored in `data[0]` of the row around it. When a row is given
 * another item, this formula brings the label up to date.
 */
const showItem = formula((label) => {
  (label as unknown as Object_Text).text = (label.parent as Object_UIElement).data[0];
});

const row: UIDescriptor = {
  type: "ui.FreeLayout",
  controls: [{ type: "ui.Text", text: "", formulas: [showItem] }],
};

const names = (count: number): string[] => Array.from({ length: count }, (_, index) => `item ${index}`);

/**
 * `keys` come last in the descriptor and so replace the defaults. One frame runs before the grid
 * is returned, so its first rows normally exist.
 */
function buildGrid(dataSource: unknown[], keys: Partial<UIDescriptor> = {}): Object_DataGrid {
  const template = { descriptor: row, size: [100, 45] };
  const grid = {
    type: "ui.DataGrid",
    frame: [0, 0, "100%", 300],
    template,
    dataSource,
    spacing: [0, 10],
    ...keys,
  };
  const box = createControl({
    type: "ui.FreeLayout",
    frame: [0, 0, 200, 300],
    clipRect: true,
    controls: [grid as UIDescriptor],
  });
  runFrame();
  return box.controls![0] as Object_DataGrid;
}

/**
 * Skips hidden controls, because `items` may also contain controls that show no item at the
 * moment.
 */
const shown = ({ behavior }: Object_DataGrid): unknown[][] =>
  behavior.items
    .filter(({ visible }) => visible)
    .map(({ controls, dstRect }) => [(controls![0] as unknown as Object_Text).text, dstRect.x, dstRect.y]);

describe("a data grid", () => {
  // Item 5 starts at 285 and is still visible, while item 6 would start at 340, below the 300
  // pixels. At offset 200,000 the first visible row is 3636, which starts at 199,990. The limit of
  // 8 controls shows that scrolling reuses rows instead of adding new ones.
  it("creates controls only for the visible items of a long list", () => {
    const grid = buildGrid(names(5000));
    expect(shown(grid)).toHaveLength(6);
    expect(shown(grid)[5]).toEqual(["item 5", 0, 285]);
    expect(grid.scrollableHeight).toBe(10 + 5000 * 55 - 300);
    grid.scrollOffsetY = 30;
    runFrame();
    expect(shown(grid)[0]).toEqual(["item 0", 0, -20]);
    grid.scrollOffsetY = 200_000;
    runFrame();
    expect(shown(grid)[0][0]).toBe("item 3636");
    expect(grid.behavior.items.length).toBeLessThanOrEqual(8);
  });

  // Half of the box's 200 pixels gives cells 100 wide, so the second column starts at 100 and the
  // second line at 10 + 45 + 10 = 65.
  it("measures a row if the size of the cells is missing", () => {
    const descriptor: UIDescriptor = { type: "ui.Panel", frame: [0, 0, "50%", 45] };
    const { behavior } = buildGrid(names(3), { template: { descriptor }, columns: 2 });
    expect(behavior.items.map(({ dstRect }) => [dstRect.x, dstRect.y])).toEqual([
      [0, 10],
      [100, 10],
      [0, 65],
    ]);
  });

  // `fit` runs after `showItem` and copies the label's width into the opacity of the row. If the
  // label took its new size a frame later, the rows would hold the widths of their previous items.
  it("lets the formulas of a row adapt to the size of its new text in the same frame", () => {
    const fit = formula(({ dstRect, parent }) => {
      (parent as Object_UIElement).opacity = dstRect.width;
    });
    const controls = [{ type: "ui.Text", text: "", sizeToFit: true, formulas: [showItem, fit] }];
    const grid = buildGrid(names(50), { template: { descriptor: { ...row, controls }, size: [100, 45] } });
    grid.scrollOffsetY = 1000;
    runFrame();
    const { items } = grid.behavior;
    expect(items.map(({ opacity }) => opacity)).toEqual(
      items.map((item) => item.controls![0]!.dstRect.width),
    );
  });

  it("draws only the visible parts of its rows, up to the last one", () => {
    const red = new Color(255, 0, 0);
    const descriptor: UIDescriptor = { type: "ui.Panel", color: [255, 0, 0] };
    const grid = buildGrid(names(50), { template: { descriptor, size: [80, 45] } });
    // At 0 the spacing above the first row stays empty, so red starts at y = 10. Offset 2460 is
    // the end of the list, 10 + 50 * 55 - 300, where the last row stops at 290.
    const drawn = [0, 160, 2460].map((offset) => {
      grid.scrollOffsetY = offset;
      runFrame();
      return drawnBounds(red);
    });
    expect(drawn).toEqual([
      [0, 10, 80, 290],
      [0, 0, 80, 300],
      [0, 0, 80, 290],
    ]);
  });

  it("draws only the texts that scroll into view", () => {
    const grid = buildGrid(names(50));
    const write = vi.spyOn(CanvasRenderingContext2D.prototype, "fillText");
    // Scrolling from 0 to 60 brings in item 6 alone, as items 1 to 5 were already visible. The
    // jump to 1000 leaves no row in common, so all six visible texts are written, items 18 to 23.
    const drawn = [60, 170, 60, 0, 1000].map((offset) => {
      write.mockClear();
      grid.scrollOffsetY = offset;
      runFrame();
      return write.mock.calls.map(([text]) => text);
    });
    expect(drawn).toEqual([
      ["item 6"],
      ["item 7", "item 8"],
      ["item 1", "item 2"],
      ["item 0"],
      names(24).slice(18),
    ]);
  });

  it("builds only the last rows if it starts at its end", () => {
    const shownItems = new Set<unknown>();
    const noteItem = formula(({ data }) => shownItems.add(data[0]));
    const template = { descriptor: { type: "ui.FreeLayout", formulas: [noteItem] }, size: [100, 45] };
    const grid = { type: "ui.DataGrid", frame: [0, 0, "100%", 300], template, dataSource: names(50) };
    // Runs as a formula of the layout, so the grid is sent to its end before its first rows are
    // built. Without spacing the offset is 50 * 45 - 300 = 1950, and item 43, from 1935 to 1980,
    // is the first one in view.
    const toEnd = formula(({ controls }) => (controls![0] as Object_DataGrid).behavior.scrollToEnd());
    createControl({
      type: "ui.FreeLayout",
      frame: [0, 0, 200, 300],
      formulas: [toEnd],
      controls: [grid as never],
    });
    runFrame();
    expect([...shownItems]).toEqual(names(50).slice(43));
  });

  it("is built over several frames if time is short, and appears all at once", () => {
    // Makes the frame look as if its time were used up, so the grid builds one row per frame.
    Graphics.frameStart = 0;
    const panel: UIDescriptor = { type: "ui.Panel", frame: [0, 0, 100, 100], color: [255, 0, 0, 255] };
    const template = { descriptor: panel, size: [100, 100] };
    const grid = buildGrid(names(3), { template, spacing: [0, 0] });
    const frames = [1, 2, 3, 4].map(() => {
      const picture = Graphics.snapshot();
      // Takes one sample from the middle of each row of 100 pixels. The picture is read before the
      // next frame runs, so both numbers describe the same moment. No row may be seen until all
      // three are built.
      const red = [50, 150, 250].filter((y) => picture.getPixel(50, y).red === 255);
      const built = grid.behavior.items.length;
      runFrame();
      return [built, red.length];
    });
    expect(frames).toEqual([
      [0, 0],
      [1, 0],
      [2, 0],
      [3, 3],
    ]);
  });

  // The selection belongs to item 0, not to the control that shows it. At offset 550 item 10 has
  // taken its place and must not look selected, and scrolling back must bring the selection back.
  it("keeps view states with their items", () => {
    const frame: UIDescriptor = { type: "ui.Frame", style: "galleryImageFrame" };
    const grid = buildGrid(names(50), { template: { descriptor: frame, size: [100, 45] } });
    grid.behavior.itemAtIndex(0)!.ui.selected = true;
    const selected = (): (number | undefined)[] =>
      grid.behavior.items
        .filter(({ image, visible }) => visible && image === "selection")
        .map(({ index }) => index);
    grid.scrollOffsetY = 550;
    runFrame();
    expect(selected()).toEqual([]);
    expect(grid.behavior.itemAtIndex(0)).toBeUndefined();
    grid.scrollOffsetY = 0;
    runFrame();
    expect(selected()).toEqual([0]);
  });

  it("fills its columns, and shows another list from its start", () => {
    // The horizontal spacing also comes before the first column, so the columns start at 5 and at
    // 5 + 100 + 5 = 110.
    const grid = buildGrid(names(3), { columns: 2, spacing: [5, 10] });
    expect(shown(grid)).toEqual([
      ["item 0", 5, 10],
      ["item 1", 110, 10],
      ["item 2", 5, 65],
    ]);
    grid.behavior.dataSource = ["a"];
    runFrame();
    expect(shown(grid)).toEqual([["a", 5, 10]]);
    grid.behavior.dataSource = null;
    runFrame();
    expect(shown(grid)).toEqual([]);
  });

  it("scrolls with the wheel in front of a modal panel, and scrolls to the end of a list only once", () => {
    // The modal panel lies behind the grid and must not keep the wheel from it.
    createControl({ type: "ui.Panel", modal: true, zIndex: -1 });
    const grid = buildGrid(names(10));
    settleLayout();
    Object.assign(Input.Mouse, { x: 50, y: 50, wheelChanged: true, wheelSpeed: -10 });
    runFrame();
    expect(grid.scrollOffsetY).toBe(10);
    // The end is at 10 + 10 * 55 - 300 = 260. The second call must do nothing, so that a user who
    // has scrolled back is not moved again.
    grid.behavior.scrollToEnd();
    expect(grid.scrollOffsetY).toBe(260);
    grid.scrollOffsetY = 0;
    grid.behavior.scrollToEnd();
    expect(grid.scrollOffsetY).toBe(0);
    grid.scrollOffsetY = 100;
    // Another list resets the offset at once and allows one more jump to the end, now at 10 + 9 *
    // 55 - 300 = 205.
    grid.behavior.dataSource = names(9);
    expect(grid.scrollOffsetY).toBe(0);
    grid.behavior.scrollToEnd();
    expect(grid.scrollOffsetY).toBe(205);
  });

  it("can be dragged with a finger, which does not count as a tap", () => {
    const grid = buildGrid(names(10));
    const taps: Press[] = [];
    const onRelease = ({ press }: { press?: Press | null }): void => {
      if (press?.isTap) taps.push(press);
    };
    GlobalEventManager.on("mouseUp", onRelease, null, null, 1);
    const dragThrough = (...positions: number[]): void => {
      for (const y of positions) holdPointer(50, y);
      releasePointer();
    };
    // The finger moves up by 80 pixels in total, and the content follows by the same amount. The
    // second gesture moves by just 5 pixels, which leaves the offset alone and still counts as a
    // tap.
    dragThrough(200, 150, 120);
    expect([grid.scrollOffsetY, taps.length]).toEqual([80, 0]);
    dragThrough(200, 205);
    expect([grid.scrollOffsetY, taps.length]).toEqual([80, 1]);
  });
});
