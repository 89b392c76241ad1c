import type { UIDescriptor } from "../framework/descriptors";
import { formula } from "../values/Formula";
import { inputWindow } from "./inputBox";
import type { ScreenSize } from "./ScreenSize";

const DIGITS = [1, 2, 3, 4, 5, 6, 7, 8, 9, 0];

/** Asks for a number. Its root raises "accept" with what was typed. */
export function Template_InputNumberBox({ width, height }: ScreenSize): UIDescriptor {
  const target = formula(() => "numberField.numberInput");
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
            title: "Number",
            field: "numberField",
            component: { type: "Component_NumberInput", id: "numberInput" },
            places: "digits",
            placeStyle: "numberInputEntryText",
            emptyPlace: "0",
            minimumWidth: 460,
            height: 470,
          }),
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
          { type: "ui.NumberBackspace", frame: ["100% - 120", 260], params: { target } },
          { type: "ui.NumberAccept", frame: ["100% - 120", 200] },
        ],
      },
    ],
  };
}
