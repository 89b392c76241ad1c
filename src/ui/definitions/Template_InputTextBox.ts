/*
 * Supplies the character keys for the shared input box. The keys are spread over four grids that
 * all exist from the start, and changing the page only switches their visibility.
 */
import { formula } from "../../runtime/Formula";
import { SceneManager } from "../../services";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { getDataFields } from "./DataSources";
import { inputBox, wordKeysFrame } from "./inputBox";
import { wordKeyText } from "./inputKeys";
import type { ScreenSize } from "./ScreenSize";

/** Pages of character keys. Two pages are visible side by side. The "Page" key shows the other two instead. */
const KEY_PAGES = [
  { id: "charPage1_1", x: 30, visible: true },
  { id: "charPage1_2", x: 420, visible: true },
  { id: "charPage2_1", x: 30, visible: false },
  { id: "charPage2_2", x: 420, visible: false },
];

export function Template_InputTextBox(screen: ScreenSize): UIDescriptor {
  // Names the input as `rowId` and component `id`, so all three strings have to change together.
  const target = formula(() => "textField.textInput");
  const options = {
    title: "Text Entry",
    rowId: "textField",
    component: { type: "Component_TextInput", id: "textInput" },
    lengthField: "letters",
    characterStyle: "textInputEntryText",
    emptyText: "",
    minimumWidth: 900,
    height: 490,
  } as const;
  // The index of a grid in `KEY_PAGES` also selects its characters in `textInputPages`, so both
  // lists need the same order. A grid has 6 rows of 5 keys, room for 30 characters.
  return inputBox(screen, options, [
    ...KEY_PAGES.map(({ id, x, visible }, index) => ({
      type: "ui.GridLayout",
      id,
      frame: [x, 185],
      sizeToFit: true,
      rows: 6,
      columns: 5,
      cellSpacing: [0, 0, 20, 0],
      visible,
      controls: formula(() => getDataFields().textInputPages[index]),
    })),
    { type: "ui.TextBackspace", frame: wordKeysFrame(260), params: { target } },
    { type: "ui.TextAccept", frame: wordKeysFrame(200) },
    {
      ...wordKeyText("Page", {
        name: "executeFormulas",
        params: KEY_PAGES.map(({ id }) => formula(() => toggleKeyPage(id))),
      }),
      frame: wordKeysFrame(320),
    },
  ]);
}

function toggleKeyPage(id: string): void {
  // Each grid is flipped on its own, so the switch depends on the opposite start values in
  // `KEY_PAGES`: the first press hides the grids of page 1 and shows those of page 2, and the
  // second press reverses this. A grid that is not found is skipped.
  const page = SceneManager.objectById(id) as Object_UIElement | null;
  if (page) page.visible = !page.visible;
}
