import { formula } from "../../runtime/Formula";
import { GameManager } from "../../services";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_Text } from "../framework/Object_Text";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { WORD_KEY_PADDING } from "./inputKeys";
import type { ScreenSize } from "./ScreenSize";

/** What a box asks for. */
interface InputKind {
  title: string;
  /** Id of the row of places. */
  field: "numberField" | "textField";
  /** What types into it. */
  component: { type: "Component_NumberInput" | "Component_TextInput"; id: "numberInput" | "textInput" };
  /** The temporary field that tells how many places there are. */
  places: "digits" | "letters";
  placeStyle: string;
  emptyPlace: string;
  minimumWidth: number;
  height: number;
}

const ENTRY_HEIGHT = 180;
const KEY_COLUMN_WIDTH = 130;
/** Of the picture of a place. */
const BOX_SIZE = { width: 100, height: 110 };
const BOX_MARGIN = 5;
const BOX_SPACING = BOX_SIZE.width + 2 * BOX_MARGIN;
/** Beside the row of places. */
const ROW_MARGIN = 12;
/** Capitals and digits stand above the middle of their line. */
const CHARACTER_MARGIN = [0, 0, 0, -20];

/** A box that asks for something and raises "accept" with what was typed. It holds the keys that type. */
export function inputBox({ width, height }: ScreenSize, kind: InputKind, keys: UIDescriptor[]): UIDescriptor {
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
        controls: [inputWindow(kind, width), ...keys],
      },
    ],
  };
}

/** Where a word stands in the column beside the keys that type. */
export function wordKeysFrame(top: number): UIDescriptor["frame"] {
  return ["100% - 120", top - WORD_KEY_PADDING];
}

/** Title, a row of places for what is typed, and the ground of the key column, which has to stay on the screen. */
function inputWindow(kind: InputKind, screenWidth: number): UIDescriptor {
  const width = `MIN(MAX($tempFields.${kind.places} * ${BOX_SPACING}, ${kind.minimumWidth}), ${screenWidth})`;
  return {
    type: "ui.FreeLayout",
    sizeToFit: true,
    controls: [
      { type: "ui.Window", frame: [0, 0, width, kind.height] },
      {
        type: "ui.Panel",
        style: "windowSubPanel",
        frame: [`${width} - ${KEY_COLUMN_WIDTH}`, ENTRY_HEIGHT, KEY_COLUMN_WIDTH, kind.height - ENTRY_HEIGHT],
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
        text: kind.title,
        frame: [20, 15],
        sizeToFit: true,
        zIndex: 10,
      },
      characterRow(kind, screenWidth),
    ],
  };
}

function characterRow(
  { field, component, places, placeStyle, emptyPlace }: InputKind,
  screenWidth: number,
): UIDescriptor {
  const count = formula(() => GameManager.tempFields[places]);
  /** Many places are narrower. */
  const placeWidth = (): number => {
    const share = (screenWidth - 2 * ROW_MARGIN) / (GameManager.tempFields[places] ?? 1);
    return Math.min(BOX_SIZE.width, Math.floor(share) - 2 * BOX_MARGIN);
  };
  return {
    type: "ui.StackLayout",
    id: field,
    frame: [ROW_MARGIN, 50],
    sizeToFit: true,
    alignmentX: "center",
    zIndex: 10,
    components: [{ ...component, params: { [places]: count } }],
    dataField: count,
    template: {
      type: "ui.FreeLayout",
      margin: [BOX_MARGIN, BOX_MARGIN, BOX_MARGIN, BOX_MARGIN],
      sizeToFit: true,
      controls: [
        { type: "ui.Image", image: "entrybox", frame: [0, 0, placeWidth, BOX_SIZE.height] },
        {
          type: "ui.Text",
          style: placeStyle,
          text: emptyPlace,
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

/** A wide letter must not lie over the next one. */
function shrinkToBox(control: Object_UIElement): void {
  const { font, parent } = control as Object_Text;
  const [place] = (parent as Object_UIElement).controls ?? [];
  if (place) font.size = Math.min(font.size, place.dstRect.width);
}
