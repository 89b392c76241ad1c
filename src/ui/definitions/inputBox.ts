import { formula } from "../../runtime/Formula";
import { GameManager } from "../../services";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_Text } from "../framework/Object_Text";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { WORD_KEY_PADDING } from "./inputKeys";
import type { ScreenSize } from "./ScreenSize";

interface InputBoxOptions {
  title: string;
  /** Control id of the row of boxes for the entered characters. */
  rowId: "numberField" | "textField";
  /** Component that stores the entered characters. */
  component: { type: "Component_NumberInput" | "Component_TextInput"; id: "numberInput" | "textInput" };
  /** Field of `GameManager.tempFields` with the maximum number of characters. */
  lengthField: "digits" | "letters";
  characterStyle: string;
  /** Text of an empty box. */
  emptyText: string;
  minimumWidth: number;
  height: number;
}

const ENTRY_HEIGHT = 180;
const KEY_COLUMN_WIDTH = 130;
/** Maximum size of a character's box. */
const BOX_SIZE = { width: 100, height: 110 };
const BOX_MARGIN = 5;
const BOX_SPACING = BOX_SIZE.width + 2 * BOX_MARGIN;
/** Space at the left and right of the row of boxes. */
const ROW_MARGIN = 12;
/** Margin that centres capitals and digits, which have no descenders. */
const CHARACTER_MARGIN = [0, 0, 0, -20];

/** Returns a dialog in which the player types with `keys`. The dialog emits "accept" with the entered value. */
export function inputBox(
  { width, height }: ScreenSize,
  options: InputBoxOptions,
  keys: UIDescriptor[],
): UIDescriptor {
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
        controls: [inputWindow(options, width), ...keys],
      },
    ],
  };
}

/** Returns the frame of one word key, such as "Confirm", in the column next to the character keys. */
export function wordKeysFrame(top: number): UIDescriptor["frame"] {
  return ["100% - 120", top - WORD_KEY_PADDING];
}

/** Returns the window with the title, the entered characters and the panel for keys such as "Confirm". */
function inputWindow(options: InputBoxOptions, screenWidth: number): UIDescriptor {
  const { height, lengthField, minimumWidth, title } = options;
  const width = `MIN(MAX($tempFields.${lengthField} * ${BOX_SPACING}, ${minimumWidth}), ${screenWidth})`;
  return {
    type: "ui.FreeLayout",
    sizeToFit: true,
    controls: [
      { type: "ui.Window", frame: [0, 0, width, height] },
      {
        type: "ui.Panel",
        style: "windowSubPanel",
        frame: [`${width} - ${KEY_COLUMN_WIDTH}`, ENTRY_HEIGHT, KEY_COLUMN_WIDTH, height - ENTRY_HEIGHT],
        zIndex: 10,
      },
      {
        type: "ui.Panel",
        style: "windowContentSeparator",
        frame: [0, ENTRY_HEIGHT, width, 1],
        zIndex: 10,
      },
      {
        type: "ui.Text",
        style: "regularUIText",
        text: title,
        frame: [20, 15],
        sizeToFit: true,
        zIndex: 10,
      },
      characterRow(options, screenWidth),
    ],
  };
}

function characterRow(
  { rowId, component, lengthField, characterStyle, emptyText }: InputBoxOptions,
  screenWidth: number,
): UIDescriptor {
  const length = formula(() => GameManager.tempFields[lengthField]);
  /** Returns the width of a character's box. Boxes for many characters are narrower, to fit on the screen. */
  const boxWidth = (): number => {
    const share = (screenWidth - 2 * ROW_MARGIN) / (GameManager.tempFields[lengthField] ?? 1);
    return Math.min(BOX_SIZE.width, Math.floor(share) - 2 * BOX_MARGIN);
  };
  return {
    type: "ui.StackLayout",
    id: rowId,
    frame: [ROW_MARGIN, 50],
    sizeToFit: true,
    alignmentX: "center",
    zIndex: 10,
    components: [{ ...component, params: { [lengthField]: length } }],
    dataField: length,
    template: {
      type: "ui.FreeLayout",
      margin: [BOX_MARGIN, BOX_MARGIN, BOX_MARGIN, BOX_MARGIN],
      sizeToFit: true,
      controls: [
        { type: "ui.Image", image: "entrybox", frame: [0, 0, boxWidth, BOX_SIZE.height] },
        {
          type: "ui.Text",
          style: characterStyle,
          text: emptyText,
          frame: [0, 0],
          sizeToFit: true,
          alignmentX: "center",
          alignmentY: "center",
          margin: CHARACTER_MARGIN,
          formulas: [formula(shrinkToBox)],
        },
      ],
    },
  };
}

/** Limits the font size to the width of the box, so that a wide letter does not overlap the next one. */
function shrinkToBox(control: Object_UIElement): void {
  const { font, parent } = control as Object_Text;
  const [box] = (parent as Object_UIElement).controls ?? [];
  if (box) font.size = Math.min(font.size, box.dstRect.width);
}
