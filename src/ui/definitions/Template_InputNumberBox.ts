/*
 * Supplies the number pad for the shared input box: a grid of digits plus the keys for deleting
 * and accepting.
 */
import { formula } from "../../runtime/Formula";
import type { UIDescriptor } from "../framework/descriptors";
import { inputBox, wordKeysFrame } from "./inputBox";
import type { ScreenSize } from "./ScreenSize";

/**
 * The order is that of the keys. With three columns, 0 is left alone in the fourth row.
 */
const DIGITS = [1, 2, 3, 4, 5, 6, 7, 8, 9, 0];

export function Template_InputNumberBox(screen: ScreenSize): UIDescriptor {
  // Must match `rowId` and the component's `id` below, joined by a dot; otherwise the keys do not
  // find their input.
  const target = formula(() => "numberField.numberInput");
  const options = {
    title: "Number",
    rowId: "numberField",
    component: { type: "Component_NumberInput", id: "numberInput" },
    lengthField: "digits",
    characterStyle: "numberInputEntryText",
    emptyText: "0",
    minimumWidth: 460,
    height: 470,
  } as const;
  return inputBox(screen, options, [
    {
      type: "ui.GridLayout",
      frame: [30, 185],
      sizeToFit: true,
      rows: 4,
      columns: 3,
      cellSpacing: [0, 0, 40, 0],
      controls: DIGITS.map((number) => ({
        type: "ui.Number",
        params: { text: String(number), number, target },
      })),
    },
    { type: "ui.NumberBackspace", frame: wordKeysFrame(260), params: { target } },
    { type: "ui.NumberAccept", frame: wordKeysFrame(200) },
  ]);
}
