/*
 * Builds controls from descriptors in a browser and compares the result with what the descriptors,
 * templates and styles ask for. Most tests go through `createControl`, change a value or run
 * frames, and then read plain fields such as `dstRect`, `controls` or `opacity`. Templates and
 * styles are registered in the shared `UIManager`, and `openTestInterface` runs before each test.
 * A style registered here becomes usable only after `setupStyles`. Tests that provoke error
 * messages check the mocked `console.error` and clear it afterwards.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import {
  createControl,
  openTestInterface,
  runFrame,
  settleLayout,
  testScene,
} from "../../../tests/testInterface";
import { addTestPicture } from "../../../tests/testScreen";
import { Color } from "../../engine/platform/Color";
import { Rect } from "../../engine/platform/Rect";
import { classNameOf } from "../../namespaces";
import { formula } from "../../runtime/Formula";
import { ResourceManager, SceneManager, UIManager } from "../../services";
import type { ControlDescriptor, UIDescriptor } from "./descriptors";
import type { Object_Message } from "./Object_Message";
import type { Object_Text } from "./Object_Text";
import type { Object_UIElement } from "./Object_UIElement";
import { Style } from "./Style";

beforeEach(() => openTestInterface());

const panel = { type: "ui.Panel" };
const row = { ...panel, frame: [0, 0, 200, 40] };

describe("a template", () => {
  // Registers the template as "ui.Test", builds an instance, and returns the descriptor that the
  // control was finally built from. That is the merged copy, so its type is the built-in one of
  // the template.
  const merge = (template: Partial<UIDescriptor>, instance: Partial<UIDescriptor>): ControlDescriptor => {
    UIManager.customTypes["ui.Test"] = { ...panel, ...template };
    return createControl({ type: "ui.Test", ...instance }).descriptor as ControlDescriptor;
  };
  const named = (name: string) => ({ name });

  it("is merged with the descriptor that uses it", () => {
    const namesOf = ({ descriptor, actions }: Object_UIElement) => [
      descriptor?.type,
      actions?.map((action) => action?.name),
    ];
    const actionsOf = (template: Partial<UIDescriptor>, instance: Partial<UIDescriptor>) => {
      UIManager.customTypes["ui.Test"] = { ...panel, ...template };
      return namesOf(createControl({ type: "ui.Test", ...instance }))[1];
    };
    // Two lists are joined, with the template's actions first. A single `action` is not joined: in
    // the instance it replaces the template's list, and in the template it wins over the
    // instance's list.
    expect(actionsOf({ actions: [named("a")] }, { actions: [named("b")] })).toEqual(["a", "b"]);
    expect(actionsOf({ actions: [named("a")] }, { action: named("b") })).toEqual(["b"]);
    expect(actionsOf({ action: named("a") }, { actions: [named("b")] })).toEqual(["a"]);
    // For custom fields the template wins: `a` is 3, not 1. Fields that only one side has are
    // kept.
    expect(merge({ customFields: { a: 3, c: 4 } }, { customFields: { a: 1, b: 2 } }).customFields).toEqual({
      a: 3,
      b: 2,
      c: 4,
    });
    const binding = (name: string) => ({ sourceField: "o.id", targetField: `o.customFields.${name}` });
    // Bindings are joined in the opposite order to actions: those of the instance come before
    // those of the template.
    expect(
      merge({ bindings: [binding("a")] }, { bindings: [binding("b")], customFields: {} }).bindings,
    ).toEqual([binding("b"), binding("a")]);
    // The template's `style` must not survive next to the instance's `styles`, because
    // `normalizeStyles` would then replace the list by that single style.
    expect(merge({ style: "windowSubPanel" }, { styles: ["button"] }).styles).toEqual(["button"]);
    // For ordinary keys the instance wins, so `zIndex` is 7, while `opacity` comes from the
    // template.
    expect(merge({ opacity: 100, zIndex: 5 }, { zIndex: 7 })).toMatchObject({
      type: "ui.Panel",
      opacity: 100,
      zIndex: 7,
    });
  });

  it("receives the parameters of the descriptor that uses it, also in nested templates", () => {
    UIManager.customTypes["ui.Label"] = {
      type: "ui.Text",
      // The default "?" applies if the descriptor that uses the label passes no `text`.
      text: ({ text = "?" }: { text?: string }) => text,
    };
    UIManager.customTypes["ui.Box"] = {
      type: "ui.FreeLayout",
      controls: [
        { type: "ui.Label", params: { text: ({ title }: { title: string }) => title } },
        { type: "ui.Label" },
      ],
    };
    // "Log" passes through two levels: the box's `title` fills `params.text` of the first label,
    // and the label's template then reads it as `text`. The second label has no parameters and
    // shows "?".
    const { controls } = createControl({ type: "ui.Box", style: "button", params: { title: "Log" } });
    expect((controls as unknown as Object_Text[]).map(({ text }) => text)).toEqual(["Log", "?"]);
    // `style` is turned into `styles` while building. This may only happen in a copy, or every
    // later box would inherit the style "button".
    expect(UIManager.customTypes["ui.Box"]).not.toHaveProperty("styles");
  });
});

describe("a control", () => {
  it("is built from its descriptor", () => {
    const control = createControl({
      ...panel,
      id: "lamp",
      frame: ["50%", 10, "100%"],
      zoom: [110, 50],
      alignmentY: "bottom",
      blendMode: "add",
    });
    expect(control).toMatchObject({
      blendMode: 1,
      opacity: 255,
      enabled: true,
      alignmentX: 0,
      alignmentY: 2,
      zIndex: 0,
      order: 0,
    });
    // Descriptors of controls give the zoom in percent, so 110 becomes the factor 1.1. A style
    // descriptor takes the factor itself.
    expect([control.zoom.x, control.zoom.y]).toEqual([1.1, 0.5]);
    expect(SceneManager.objectById("lamp")).toBe(control);
  });

  it("ignores keys that are null, which remove those of the template", () => {
    UIManager.customTypes["ui.Faint"] = { ...panel, opacity: 10, frame: [5] };
    // The nulls must last until the template is expanded, because they mask its keys there. They
    // are dropped only before the built-in control is created, which then uses its defaults:
    // opacity 255 instead of 10, and x 0 instead of 5.
    const keys = { visible: null, frame: null, opacity: null, anchor: null, style: null };
    const control = createControl({ type: "ui.Faint", ...keys } as unknown as UIDescriptor);
    expect(control).toMatchObject({ visible: true, opacity: 255, dstRect: { x: 0, width: 100 } });
  });

  it.each(["ui.Image", "ui.ImageButton"])("requests its image only from its own folder: %s", (type) => {
    const picture = addTestPicture("Graphics/Icons/lamp", 64, 32, [Color.WHITE]);
    ResourceManager.setCustomBitmap("$own", picture);
    // The spy is set before the controls exist, so it also records a request made during
    // construction with a wrong folder.
    const getBitmap = vi.spyOn(ResourceManager, "getBitmap");
    createControl({ type, image: "lamp", imageFolder: "Graphics/Icons" });
    createControl({ type, image: "$own" });
    runFrame();
    // An image may be requested repeatedly; only the different paths count.
    const paths = new Set(getBitmap.mock.calls.map(([path]) => path));
    expect([...paths]).toEqual(["Graphics/Icons/lamp", "$own"]);
  });

  it("can show the lower half of an image", () => {
    addTestPicture("Graphics/Pictures/lamp", 64, 32, [Color.WHITE]);
    const { srcRect, dstRect } = createControl({ type: "ui.Image", image: "lamp", imageHandling: 1 });
    // The lower half of a 64 x 32 image starts at y 16 and is 16 high. The control takes the size
    // of this part, not of the whole image.
    expect([srcRect, dstRect.width, dstRect.height]).toEqual([new Rect(0, 16, 64, 16), 64, 16]);
  });

  it("adapts to the size of a late image, unless its frame sets the size, and to the size of a new image", () => {
    const picture = addTestPicture("Graphics/Pictures/lamp", 64, 32, [Color.WHITE]);
    // Imitates an image that is still loading: the bitmap exists but has no size yet.
    Object.assign(picture, { loaded: false, width: 0, height: 0 });
    const row = createControl({
      type: "ui.StackLayout",
      controls: [
        { type: "ui.Image", image: "lamp" },
        { type: "ui.Image", image: "lamp", frame: [0, 0, 20, 10] },
        panel,
      ],
    });
    settleLayout();
    Object.assign(picture, { loaded: true, width: 64, height: 32 });
    settleLayout();
    const positions = (): unknown => row.controls?.map((control) => control?.dstRect.x);
    // The first image is 64 wide and the second keeps the 20 of its frame, so the panel starts at
    // 64 + 20 = 84.
    expect(positions()).toEqual([0, 64, 84]);
    addTestPicture("Graphics/Pictures/flag", 40, 30, [Color.WHITE]);
    // A new image replaces even a size set by the frame: the second image becomes 40 wide, and the
    // panel moves to 64 + 40 = 104.
    row.controls![1]!.image = "flag";
    settleLayout();
    expect(positions()).toEqual([0, 64, 104]);
  });

  it("adapts its frame to the size of its parent", () => {
    const box = createControl({
      type: "ui.FreeLayout",
      frame: [0, 0, 200, 100],
      controls: [{ ...panel, frame: ["50%", "50% - 10", "100%", 5] }],
    });
    const [child] = box.controls as Object_UIElement[];
    box.dstRect.width = 300;
    runFrame();
    runFrame();
    const { x, y, width, height } = child.dstRect;
    // The percentages refer to the new parent size of 300 x 100: x is 150, y is 50 - 10 = 40, and
    // the width is 300.
    expect([x, y, width, height]).toEqual([150, 40, 300, 5]);
  });

  it.each<[string, Partial<UIDescriptor>]>([
    ["ui.StackLayout", { orientation: "vertical", scrollable: true, dataField: 9, template: row }],
    ["ui.DataGrid", { dataSource: [..."123456789"], template: { descriptor: row, size: [200, 40] } }],
  ])("that is a list moves its rows when its scroll offset changes: %s", (type, keys) => {
    const list = createControl({ type, frame: [0, 0, 200, 100], ...keys });
    settleLayout();
    list.scrollOffsetY = 30;
    runFrame();
    // Reads `subObjects` because a data grid has no `controls`. Scrolling by 30 moves the rows
    // from 0 and 40 to -30 and 10.
    expect((list.subObjects as Object_UIElement[]).slice(0, 2).map(({ dstRect }) => dstRect.y)).toEqual([
      -30, 10,
    ]);
  });

  it("restores its appearance from a bundle of the host page, and keeps its children", () => {
    const box = createControl({
      type: "ui.FreeLayout",
      zIndex: 10,
      controls: [
        { type: "ui.FreeLayout", zIndex: 5, frame: [30, 40], controls: [panel] },
        { type: "ui.Text" },
      ],
    });
    const [button, label] = box.controls as [Object_UIElement, Object_UIElement];
    (label as unknown as Object_Text).text = "Log";
    // Converting the bundles to text before the changes below fixes their values, even if a bundle
    // shared an object with its control.
    const bundles = JSON.stringify([button.toDataBundle(), label.toDataBundle()]);
    expect(bundles.length).toBeLessThan(500);
    Object.assign(button, { visible: false, zIndex: 1, opacity: 0, controls: button.controls });
    button.dstRect.x = 0;
    (label as unknown as Object_Text).text = "?";
    const [buttonBundle, labelBundle] = JSON.parse(bundles);
    button.restore(buttonBundle);
    label.restore(labelBundle);
    // The `zIndex` of 15 is the button's own 5 plus the 10 of the layout around it.
    expect(button).toMatchObject({ visible: true, zIndex: 15, opacity: 255, dstRect: { x: 30, y: 40 } });
    expect([button.controls?.length, (label as unknown as Object_Text).text]).toEqual([1, "Log"]);
  });

  it("for messages also restores its font and size from a bundle", () => {
    const area = createControl({ type: "ui.Message", frame: [0, 0, 300, 80] }) as Object_Message;
    area.font.size = 40;
    const bundle = JSON.parse(JSON.stringify(area.toDataBundle()));
    area.font.size = 9;
    area.dstRect.set(0, 0, 1, 1);
    area.restore(bundle);
    expect([area.font.size, area.dstRect.width, area.dstRect.height]).toEqual([40, 300, 80]);
  });

  it("runs its formulas first, with its own copy of their data", () => {
    const seen: string[] = [];
    // Both controls below receive this same formula object, so a counter kept in the formula would
    // be shared between them.
    const count = formula((o, _d, _value, { numbers }) => {
      numbers[0]++;
      seen.push(`${o.id} ${numbers[0]}`);
    });
    const descriptor: UIDescriptor = {
      ...panel,
      formulas: [count],
      bindings: [{ sourceField: "o.id", targetField: "o.customFields.name" }],
      customFields: {},
    };
    const [first, second] = ["a", "b"].map((id) => createControl({ ...descriptor, id }));
    // Formulas can run several times, so only the entries with count 1 are compared. With a shared
    // counter, "b 1" would be missing.
    expect(seen.filter((entry) => entry.endsWith(" 1"))).toEqual(["a 1", "b 1"]);
    // The second control's binding writes "b" to its own `customFields`. If both used the
    // descriptor's object, the first would show "b" too.
    expect(first.customFields).toEqual({ name: "a" });
    // The control's constructor already adds the event emitter, so both handlers have to be placed
    // in front of it later.
    expect(second.components.slice(0, 3).map((component) => classNameOf(component))).toEqual([
      "Component_FormulaHandler",
      "Component_BindingHandler",
      "Component_EventEmitter",
    ]);
  });
});

describe("children", () => {
  // Returns the index and drawing order of each child. For a data item the order is the item count
  // minus the index, so earlier rows get higher values.
  const rows = (dataField: unknown, keys: Partial<UIDescriptor> = {}): (number | undefined)[][] => {
    const list = createControl({ type: "ui.StackLayout", dataField, template: panel, ...keys });
    return list.controls!.map((control) => [control?.index, control?.order]);
  };

  it("are built for each data item, before those that the descriptor lists", () => {
    expect(rows(3)).toEqual([
      [0, 3],
      [1, 2],
      [2, 1],
    ]);
    // An empty item gets no child, but the others keep their position in the data: the last has
    // index 2 and order 3 - 2 = 1.
    expect(rows([1, null, 3])).toEqual([
      [0, 3],
      [2, 1],
    ]);
    expect(rows(formula(() => undefined))).toEqual([]);
    const dataFilter = {
      field: formula((item) => (item as unknown as { open: boolean }).open),
      equalTo: true,
    };
    expect(rows([{ open: false }, { open: true }], { dataFilter })).toEqual([[1, 1]]);
    // Children listed in `controls` are numbered from 0 again, so an index can occur twice.
    expect(rows(1, { controls: [{ ...panel, order: 9 }] })).toEqual([
      [0, 1],
      [0, 9],
    ]);
  });

  it("know the position of their parent before their first update", () => {
    const type = "ui.FreeLayout";
    const layout: UIDescriptor = { type, frame: [30, 40], controls: [{ type }] };
    const { controls } = UIManager.createFromDescriptor(layout, testScene);
    // No frame has run, so this origin comes from `addChild`, which adds the parent's position to
    // the parent's origin.
    expect(controls?.[0]?.origin).toMatchObject({ x: 30, y: 40 });
  });

  it("with mistakes are skipped, and the log shows their path", () => {
    const faulty: UIDescriptor[] = [{ type: "ui.Unknown" }, { ...panel, frame: ["wide"] }];
    const box = createControl({ type: "ui.FreeLayout", id: "menu", controls: [...faulty, panel] });
    expect(box.controls).toHaveLength(1);
    // A control joins its parent before its frame is applied, so a child with a faulty frame has
    // to be taken out of `subObjects` again.
    expect(box.subObjects).toHaveLength(1);
    const reports = vi
      .mocked(console.error)
      .mock.calls.map(([message, error]) => `${message} ${error.message}`);
    expect(reports).toEqual([
      expect.stringMatching(/child 0 of ui.FreeLayout "menu".*"ui.Unknown"/),
      expect.stringMatching(/child 1 of ui.FreeLayout "menu".*"wide"/),
    ]);
    vi.mocked(console.error).mockClear();
    expect(testScene.subObjects).toContain(box);
  });
});

it("a control with an unknown alignment keeps its position and its children", () => {
  const box: UIDescriptor = {
    ...{ type: "ui.FreeLayout", frame: [30, 40, 100, 100], alignmentX: "middle" },
    controls: [panel],
  };
  const layout = createControl({ type: "ui.FreeLayout", frame: [0, 0, 500, 500], controls: [box] });
  runFrame();
  const { dstRect, controls } = layout.controls![0] as Object_UIElement;
  // An unknown alignment counts as 0, which leaves the box at the position of its frame.
  expect([dstRect.x, dstRect.y, controls?.length]).toEqual([30, 40, 1]);
  expect(console.error).toHaveBeenCalledWith(expect.stringContaining('"middle" is unknown'));
  vi.mocked(console.error).mockClear();
});

it("each type of control is created by its own method, which a host page can replace", () => {
  // `createControl` looks the method up by name on each call, which is why a replacement takes
  // effect.
  const create = vi.spyOn(UIManager as unknown as { createPanel(): Object_UIElement }, "createPanel");
  createControl({ type: "ui.FreeLayout", controls: [panel] });
  expect(create).toHaveBeenCalledOnce();
});

describe("styles", () => {
  it("restore an opaque panel and an image without a tint when their colour is reverted", () => {
    const style = UIManager.styles.windowContentSeparator;
    const alphas = ["ui.Panel", "ui.Image"].map((type) => {
      const control = createControl({ type });
      style.apply(control);
      style.revert(control);
      return control.color.alpha;
    });
    // Controls start with a colour of alpha 0. Reverting a panel to that would leave it without
    // its fill, so the initial colour depends on the type.
    expect(alphas).toEqual([255, 0]);
  });

  it("can be registered later, without changing the styles of existing controls", () => {
    const control = createControl({ ...panel, style: "regularUIText" });
    const [known] = control.styles;
    UIManager.registerStyles({ page: { opacity: 90 }, faint: { opacity: 40 } });
    UIManager.setupStyles();
    // Controls hold references to their styles, and `apply` and `revert` find a style by identity.
    // Setting up again must therefore keep the existing objects.
    expect(UIManager.styles.regularUIText).toBe(known);
    // `set` is a method of `Style`, so it can be called only after `setupStyles` has replaced the
    // descriptors. The copied opacity 40 overrides 90.
    UIManager.styles.page.set(UIManager.styles.faint);
    expect(createControl({ ...panel, style: "page" }).opacity).toBe(40);
  });

  it("keep the values that a new descriptor omits, except the image", () => {
    const letters = { size: 20, bold: true, italic: true, underline: true };
    const style = new Style({
      image: "lamp",
      color: [1, 2, 3],
      opacity: 9,
      font: { name: "Rubik", ...letters, outline: { size: 3, color: [9, 8, 7] } },
    });
    style.setFromDescriptor({ opacity: 8 });
    expect(style).toMatchObject({ image: null, color: { red: 1 }, opacity: 8, font: { size: 20 } });
    // The descriptor names no font, so the name and the letter styles stay and only the size
    // changes. The outline is stored in the font's border fields.
    style.setupFont({ font: { size: 30 } });
    const border = { border: true, borderSize: 3, borderColor: { red: 9, green: 8, blue: 7 } };
    expect(style.font).toMatchObject({ name: "Rubik", ...letters, ...border, size: 30 });
  });

  it("take effect again when a later style is reverted", () => {
    const control = createControl({ ...panel, opacity: 200 });
    const [low, high] = [UIManager.styles.choiceBoxEntry, UIManager.styles.regularUIText];
    low.apply(control);
    high.apply(control);
    // The second call must do nothing. A duplicate entry in `activeStyles` would survive the
    // single `revert` below and keep the opacity at 100.
    high.apply(control);
    expect(control.opacity).toBe(100);
    high.revert(control);
    expect(control.opacity).toBe(180);
    low.revert(control);
    // Reverting the last style leads to the initial value 255, not to the 200 from the descriptor.
    expect(control.opacity).toBe(255);
  });

  it("change the fields of a control, except those for which they contain -1", () => {
    const names = ["opacity", "alignment", "alignmentX", "alignmentY", "frameThickness", "zIndex"] as const;
    const allFields = (value: number) => Object.fromEntries(names.map((name) => [name, value]));
    const control = Object.assign(createControl(panel), allFields(2));
    const style = new Style(allFields(-1));
    style.apply(control);
    expect(control).toMatchObject(allFields(2));
    style.revert(control);
    // `revert` must skip the same fields as `apply`; otherwise it would reset values that the
    // style never changed.
    expect(control).toMatchObject(allFields(2));
    // 0 would not work here for all fields, because a style descriptor treats it as omitted for
    // `frameThickness` and `zIndex`.
    new Style(allFields(1)).apply(control);
    expect(control).toMatchObject(allFields(1));
  });

  it("are replaced by the latest remaining style, but by the oldest one for animations and looping", () => {
    const control = createControl({ type: "ui.Image" });
    const [first, , last] = [true, false, false].map((vertical, index) => {
      const looping = { vertical, horizontal: false };
      const style = new Style({ looping, animations: [{ event: `on${index}`, flow: [] }], opacity: index });
      style.apply(control);
      return style;
    });
    last!.revert(control);
    // The first two styles remain, with opacities 0 and 1. The later one decides the opacity,
    // while `looping` and `animations` come from the first.
    expect(control.opacity).toBe(1);
    expect(control.visual).toMatchObject({ looping: first!.looping });
    expect(control.animations).toEqual(first!.animations);
  });

  it("depend on the view states of the control, or of the ancestor that they name", () => {
    // No other style sets the opacity, so it must return to its initial value.
    UIManager.registerStyles({ "label:hover": { opacity: 90 }, "button:focused label": { opacity: 40 } });
    UIManager.setupStyles();
    const shadow: UIDescriptor = { type: "ui.Frame", styles: ["selectableWindowShadow", "label"] };
    const buttonControl = createControl({
      type: "ui.FreeLayout",
      style: "button",
      focusable: true,
      controls: [shadow],
    });
    const [frame] = buttonControl.controls as Object_UIElement[];
    const seen = [[frame.image, frame.opacity]];
    for (const change of [
      () => buttonControl.ui.focus(),
      () => buttonControl.ui.blur(),
      () => {
        frame.ui.hover = true;
      },
      () => {
        frame.ui.hover = false;
      },
    ]) {
      // The values are read without running a frame, so a change of state has to switch the styles
      // immediately.
      change();
      seen.push([frame.image, frame.opacity]);
    }
    const initial = ["dropshadow", 255];
    expect(seen).toEqual([initial, ["selection", 40], initial, ["selection", 90], initial]);
  });
});
