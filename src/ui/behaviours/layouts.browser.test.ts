/*
 * Checks where layout controls place their children, how large the layouts become, and which
 * children they show, update and draw. The tests describe a layout and its boxes as plain data,
 * build both through one helper, and mostly read the resulting rectangles back as number arrays.
 * Tests about later changes alter the layout, a child or the mouse state and then run a frame,
 * because the effect is read only after the layout has been updated. The expected numbers are
 * whole pixels, so several cases also fix how fractions are rounded.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { createControl, openTestInterface, runFrame } from "../../../tests/testInterface";
import { drawnColor } from "../../../tests/testScreen";
import { formula } from "../../runtime/Formula";
import { Input } from "../../services";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_FreeLayout } from "../framework/Object_FreeLayout";
import type { Object_UIElement } from "../framework/Object_UIElement";

beforeEach(() => openTestInterface());

/**
 * The optional third entry holds further descriptor keys of the child. Margins in it are ordered
 * left, top, right, bottom.
 */
type Box = [width: number, height: number, keys?: Partial<UIDescriptor>];

/**
 * In both objects the given keys are spread last and win over the defaults. That is how a test
 * turns the free layout into a stack or a grid: it just passes another type.
 */
function buildLayout(keys: Partial<UIDescriptor>, boxes: Box[]): Object_UIElement {
  const controls = boxes.map(([width, height, more]) => ({
    type: "ui.Panel",
    frame: [0, 0, width, height],
    ...more,
  }));
  return createControl({ type: "ui.FreeLayout", controls, ...keys } as UIDescriptor);
}

/**
 * These positions are relative to the layout, not to the screen. In the scrolling test below, the
 * list itself starts at y = 10, yet its first row is expected at 5 - 40 = -35, which is its top
 * margin minus the scroll offset.
 */
const positionsOf = (layout: Object_UIElement): number[][] =>
  layout.controls!.map((control) => [control!.dstRect.x, control!.dstRect.y]);
const sizeOf = ({ dstRect }: Object_UIElement): number[] => [dstRect.width, dstRect.height];

/**
 * If the orientation is omitted, the key is still present with the value undefined, and the cases
 * below expect a horizontal row.
 */
const stack = (frame: number[], orientation?: string): Partial<UIDescriptor> => ({
  type: "ui.StackLayout",
  frame,
  orientation,
});
const spread = (frame: number[], orientation?: string): Partial<UIDescriptor> => ({
  type: "ui.SpreadLayout",
  frame,
  orientation,
});
const atEnd = (margin: number[]): Partial<UIDescriptor> => ({ alignmentX: "right", margin });
const inCenter = (margin: number[]): Partial<UIDescriptor> => ({ alignmentX: "center", margin });

describe("layouts position their children", () => {
  // In stacks, margins add to the distance between neighbours: 5 + 100 + 10 = 115. From the end,
  // the first child is the outermost: 300 - 5 - 50 = 245, then 245 - 40 = 205. A centred group is
  // measured as a whole: 50 + 10 + 30 = 90, so it starts at (300 - 90) / 2 = 105. On the cross
  // axis, 15.5 becomes 16, and margins only reduce the free space: (51 - 20 - 3 - 6) / 2 = 11,
  // without adding the top margin again.
  it.each<[string, Partial<UIDescriptor>, Box[], number[][]]>([
    [
      "side by side",
      stack([0, 0, 300, 50]),
      [
        [100, 20, { margin: [5, 3, 10, 4] }],
        [50, 20],
      ],
      [
        [5, 3],
        [115, 0],
      ],
    ],
    [
      "from the end",
      stack([0, 0, 300, 50]),
      [
        [50, 20, atEnd([0, 0, 5, 0])],
        [40, 20, atEnd([10, 0, 0, 0])],
      ],
      [
        [245, 0],
        [205, 0],
      ],
    ],
    [
      "as a centred group",
      stack([0, 0, 300, 50]),
      [
        [50, 20, inCenter([0, 0, 10, 0])],
        [30, 20, inCenter([0, 0, 0, 0])],
      ],
      [
        [105, 0],
        [165, 0],
      ],
    ],
    [
      "centred on the cross axis",
      stack([0, 0, 300, 51]),
      [
        [50, 20, { alignmentY: "center" }],
        [50, 20, { alignmentY: "center", margin: [0, 3, 0, 6] }],
      ],
      [
        [0, 16],
        [50, 11],
      ],
    ],
    [
      "evenly from edge to edge",
      spread([0, 0, 100, 20]),
      [
        [21, 20],
        [21, 10, { alignmentY: "center", margin: [0, 1, 0, 3] }],
        [21, 20],
      ],
      [
        [0, 0],
        [39, 3],
        [78, 0],
      ],
    ],
    [
      "in rows of equal height",
      spread([0, 0, 100, 100], "vertical"),
      [
        [10, 90],
        [10, 5, { alignmentX: "center", margin: [7, 0, 3, 0] }],
        [10, 5],
      ],
      [
        [0, 0],
        [40, 33],
        [0, 66],
      ],
    ],
    ["a single one at the start", spread([0, 0, 100, 20]), [[20, 20]], [[0, 0]]],
    [
      "at their own positions",
      { frame: [0, 0, 100, 100] },
      [
        [40, 20, { alignmentX: "center", alignmentY: "center", margin: [10, 6, 4, 2] }],
        [10, 10, { alignmentX: "right", alignmentY: "bottom", margin: [1, 2, 3, 4] }],
      ],
      [
        [23, 36],
        [87, 86],
      ],
    ],
  ])("%s", (_name, keys, boxes, positions) => {
    // For the spread row, the gap (100 - 63) / 2 = 18.5 counts as 18, so the children start at 0,
    // 39 and 78. The vertical spread ignores the differing heights and starts a row every 33
    // pixels, a third of 100 rounded down. In the free layout, centring gives (100 - 40 - 10 - 4)
    // / 2 = 23, and right alignment gives 100 - 10 - 3 = 87.
    expect(positionsOf(buildLayout(keys, boxes))).toEqual(positions);
  });

  it("and let resizable ones share the remaining space", () => {
    // The fixed children take 2 + 80 + 4 and 80 pixels, which leaves 334 of 500. The margins 3 and
    // 7 of the resizable child come off that, so it becomes 324 wide, starts at 86 + 3 = 89, and
    // the last child follows at 89 + 324 + 7 = 420.
    const layout = buildLayout(stack([0, 0, 500, 60]), [
      [80, 20, { margin: [2, 0, 4, 0] }],
      [1, 1, { resizable: true, margin: [3, 5, 7, 9] }],
      [80, 20],
    ]);
    expect(positionsOf(layout)).toEqual([
      [2, 0],
      [89, 5],
      [420, 0],
    ]);
    // The child also fills the cross axis: 60 - 5 - 9 = 46. Its own size of 1 by 1 has no
    // influence.
    expect(sizeOf(layout.controls![1]!)).toEqual([324, 46]);
  });

  it("in rows and columns", () => {
    const keys: Partial<UIDescriptor> = {
      type: "ui.GridLayout",
      rows: 4,
      columns: 3,
      cellSpacing: [5, 6, 40, 7],
      sizeToFit: true,
    };
    // Ten cells in three columns leave the fourth row with a single cell, so the size must come
    // from the rows and columns and not from a full last row.
    const grid = buildLayout(
      keys,
      Array.from({ length: 10 }, () => [70, 70] as Box),
    );
    // The left and top spacing count once for the whole grid, the right and bottom spacing once
    // per cell. Columns are therefore 70 + 40 = 110 apart, starting at 5, and rows 70 + 7 = 77
    // apart, starting at 6.
    expect(positionsOf(grid).slice(1, 4)).toEqual([
      [115, 6],
      [225, 6],
      [5, 83],
    ]);
    // The tenth cell opens the fourth row: 6 + 3 * 77 = 237.
    expect(positionsOf(grid)[9]).toEqual([5, 237]);
    // The width is 5 + 3 * 110 = 335 and the height is 6 + 4 * 77 = 314.
    expect(sizeOf(grid)).toEqual([335, 314]);
  });

  it.each<[string, Partial<UIDescriptor>, number[]]>([
    ["one below the other", stack([0, 0], "vertical"), [110, 407]],
    ["side by side", stack([0, 0], "horizontal"), [160, 260]],
    ["at their own positions", {}, [110, 260]],
  ])("%s, and grow to fit them", (_name, keys, size) => {
    // With margins the boxes measure 110 by 260 and 50 by 147. A stack adds them up along its
    // direction and takes the larger one across it: 260 + 147 = 407 or 110 + 50 = 160. A free
    // layout takes the larger value on both axes.
    const boxes: Box[] = [
      [80, 240, { margin: [10, 5, 20, 15] }],
      [50, 140, { margin: [0, 0, 0, 7] }],
    ];
    expect(sizeOf(buildLayout({ ...keys, sizeToFit: true }, boxes))).toEqual(size);
  });
});

describe("a layout", () => {
  it("creates its children when it is first visible, if it is built just in time", () => {
    const keys = { managementMode: "just_in_time", visible: false, sizeToFit: true };
    const layout = buildLayout(keys, [[100, 20]]);
    runFrame();
    // An empty array is expected here, not null, so code that loops over the children also works
    // before they exist.
    expect(layout.controls).toEqual([]);
    layout.visible = true;
    runFrame();
    expect([layout.controls!.length, ...sizeOf(layout)]).toEqual([1, 100, 20]);
  });

  it.each<[string, Partial<UIDescriptor>, number[][]]>([
    ["page of cells", { type: "ui.GridLayout", rows: 1, columns: 2 }, [[0], [2, 3], [4], [0]]],
    [
      "part of a list",
      stack([0, 0, 100, 100]),
      [
        [0, 2, 3, 4],
        [2, 3, 4],
        [2, 3, 4],
        [0, 2, 3, 4],
      ],
    ],
  ])("shows one %s, without its hidden children", (_name, keys, pages) => {
    const boxes = Array.from({ length: 5 }, (_, index) => [10, 10, { visible: index !== 1 }] as Box);
    const layout = buildLayout(keys, boxes);
    // The offset counts whole pages in a grid but single children in a stack. Offset 1 therefore
    // shows cells 2 and 3 of the grid, while the stack just drops child 0. Returning to 0 at the
    // end proves that paging does not hide children for good.
    const shown = [0, 1, 2, 0].map((listOffset) => {
      Object.assign(layout, { listOffset });
      runFrame();
      return layout.controls!.flatMap((control, index) => (control!.visible ? [index] : []));
    });
    expect(shown).toEqual(pages);
  });

  it("shows a child again that its own formula no longer hides, if it stacks its children vertically", () => {
    let isHidden = true;
    // The formula only ever writes false. The child can become visible again only if the layout
    // resets it before the formula runs.
    const hide = formula((control) => {
      if (isHidden) control.visible = false;
    });
    const row: Box = [10, 10, { formulas: [hide], updateBehavior: "continuous" }];
    const layout = buildLayout(stack([0, 0, 100, 100], "vertical"), [row]);
    const seen = [true, false].map((value) => {
      isHidden = value;
      runFrame();
      return layout.controls![0]!.visible;
    });
    expect(seen).toEqual([false, true]);
  });

  it("draws only the visible children of its page, even if they were changed on another page", () => {
    const cells = [50, 100, 150, 200].map((red): Box => [10, 10, { color: [red, 0, 0] }]);
    const grid = buildLayout({ type: "ui.GridLayout", rows: 1, columns: 2 }, cells);
    const [, , third, fourth] = grid.controls as Object_UIElement[];
    const drawn = [0, 1, 0].map((listOffset) => {
      Object.assign(grid, { listOffset });
      // Both values are written on every page, also while these two cells are off the page. On
      // page 0 the fourth cell must stay undrawn although it was just set to visible.
      third!.visible = false;
      fourth!.visible = true;
      runFrame();
      // Cells are 10 wide, so x = 5 and x = 15 hit the middle of the two columns. The red value
      // tells which cell was drawn; the 0 on page 1 shows that the hidden third cell leaves its
      // place empty.
      return [5, 15].map((x) => drawnColor(x, 5)[0]);
    });
    expect(drawn).toEqual([
      [50, 100],
      [0, 200],
      [50, 100],
    ]);
  });

  it("updates the indexes of its children before their formulas run, after one was removed", () => {
    const seen: unknown[] = [];
    const cell: Box = [10, 10, { formulas: [formula(({ index }) => seen.push(index))] }];
    const grid = buildLayout({ type: "ui.GridLayout", rows: 2, columns: 1 }, [cell, cell]);
    runFrame();
    grid.controls![0]!.dispose();
    // Drops the indexes recorded before the removal. A single formula run with the outdated index
    // 1 would then show up in the set.
    seen.length = 0;
    runFrame();
    expect([...new Set(seen)]).toEqual([0]);
  });

  it.each([{ type: "ui.FreeLayout" }, { type: "ui.GridLayout", rows: 1, columns: 1 }])(
    "keeps a position that the host page sets in `updateControl`: $type",
    (keys) => {
      const layout = buildLayout(keys, [[10, 10, { alignmentX: "center" }]]);
      const { behavior } = layout as Object_FreeLayout;
      const updateControl = behavior.updateControl;
      // The hook is replaced on the instance after the layout was built, and it calls the previous
      // function first. The 7 survives only if the layout does not position the child again after
      // the hook.
      behavior.updateControl = function (control) {
        updateControl.call(this, control);
        control.dstRect.x = 7;
      };
      runFrame();
      expect(positionsOf(layout)).toEqual([[7, 0]]);
    },
  );

  it("updates a child only after a change, and removes a disposed one", () => {
    const layout = buildLayout(stack([0, 0, 500, 60]), [
      [80, 20],
      [80, 20],
    ]);
    // Lets the layout settle first, since updates that belong to its creation would otherwise be
    // counted by the spy.
    for (let frame = 0; frame < 5; frame++) runFrame();
    const [first, second] = layout.controls as Object_UIElement[];
    const update = vi.spyOn(second, "update");
    runFrame();
    expect(update).not.toHaveBeenCalled();
    first.dispose();
    runFrame();
    runFrame();
    expect(layout.subObjects).toEqual([second]);
    expect(layout.controls).toEqual([second]);
    expect(second.dstRect.x).toBe(0);
  });

  it("copies its appearance to a child that inherits it, without sharing objects", () => {
    const layout = buildLayout({ frame: [0, 0, 100, 100], opacity: 180 }, [
      [10, 10, { inheritProperties: true }],
    ]);
    const [child] = layout.controls as Object_UIElement[];
    expect(child.opacity).toBe(180);
    layout.ui.enabled = false;
    runFrame();
    expect(child.ui.enabled).toBe(false);
    // Changes the colour object of the child in place, which would also change the layout if both
    // held the same object.
    child.color.set(1, 2, 3, 4);
    expect(layout.color.red).toBe(255);
  });

  it("scrolls with the wheel and with two fingers, up to its end", () => {
    // Each row takes 5 + 45 + 10 = 60 pixels, so five rows need 300 in a list 200 high, and the
    // largest offset is 100.
    const rows = Array.from({ length: 5 }, () => [50, 45, { margin: [0, 5, 0, 10] }] as Box);
    const list = buildLayout({ ...stack([10, 10, 100, 200], "vertical"), scrollable: true }, rows);
    // Scrolls with the wheel or with two fingers. An earlier tap with a finger must not affect the wheel.
    const turnWheel = (x: number, speed: number, isByFingers = false): void => {
      Object.assign(Input.Mouse, { x, y: 50, isFinger: true });
      if (isByFingers) Input.Mouse.scroll(-1, speed, true);
      else Input.Mouse.updateMouseWheel({ deltaY: -speed });
      runFrame();
    };
    // x = 500 lies outside the list, so this turn must not scroll it.
    turnWheel(500, -400);
    expect(list.scrollOffsetY).toBe(0);
    turnWheel(50, -30);
    turnWheel(50, -100, true);
    expect(positionsOf(list).map(([, y]) => y)).toEqual([-35, 25, 85, 145, 205]);
    turnWheel(50, -4000);
    expect(list.scrollOffsetY).toBe(100);
    // Four rows need 240 pixels, so the offset must fall back from 100 to the new maximum of 40.
    list.controls![0]!.dispose();
    for (let frame = 0; frame < 2; frame++) runFrame();
    expect(list.scrollOffsetY).toBe(40);
  });
});
