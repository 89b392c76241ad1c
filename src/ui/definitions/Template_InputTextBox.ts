import { ObjectManager } from "../../runtime/ObjectManager";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { formula } from "../values/Formula";
import { fields } from "./DataSources";
import { inputWindow } from "./inputBox";
import { wordKeyText } from "./inputKeys";
import type { ScreenSize } from "./ScreenSize";

/** Two pages of keys stand side by side, the next two wait in the same places. */
const PAGES = [
  { id: "charPage1_1", x: 30, visible: true },
  { id: "charPage1_2", x: 420, visible: true },
  { id: "charPage2_1", x: 30, visible: false },
  { id: "charPage2_2", x: 420, visible: false },
];

/** Asks for a text. Its root raises "accept" with what was typed. */
export function Template_InputTextBox({ width, height }: ScreenSize): UIDescriptor {
  const target = formula(() => "textField.textInput");
  return {
    type: "ui.FreeLayout",
    frame: [0, 0, width, height],
    controls: [
      {
        type: "ui.FreeLayout",
        frame: [0, 10],
        sizeToFit: true,
        alignmentX: "center",
        zIndex: 1000,
        controls: [
          inputWindow({
            title: "Text Entry",
            field: "textField",
            component: { type: "Component_TextInput", id: "textInput" },
            places: "letters",
            placeStyle: "textInputEntryText",
            emptyPlace: "",
            minimumWidth: 900,
            height: 490,
          }),
          ...PAGES.map(({ id, x, visible }, index) => ({
            type: "ui.GridLayout",
            id,
            frame: [x, 185],
            sizeToFit: true,
            rows: 6,
            columns: 5,
            cellSpacing: [0, 0, 20, 0],
            visible,
            controls: formula(() => fields().textInputPages[index]),
          })),
          { type: "ui.TextBackspace", frame: ["100% - 120", 260], params: { target } },
          { type: "ui.TextAccept", frame: ["100% - 120", 200] },
          {
            ...wordKeyText("Page", {
              name: "executeFormulas",
              params: PAGES.map(({ id }) => formula(() => turnOver(id))),
            }),
            frame: ["100% - 120", 320],
          },
        ],
      },
    ],
  };
}

function turnOver(id: string): void {
  const page = ObjectManager.current?.objectById(id) as Object_UIElement | null;
  if (page) page.visible = !page.visible;
}
