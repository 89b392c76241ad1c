import type { UIDescriptor } from "../framework/descriptors";
import type { Object_Text } from "../framework/Object_Text";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { formula } from "../values/Formula";
import { CAPITALS_MARGIN } from "./Constants";
import { acceptChoice, choiceOf, choices, enableChoice } from "./choiceEntries";
import { choiceTimer } from "./choiceTimer";
import type { ScreenSize } from "./ScreenSize";

/** The choices as windows, each in the rectangle that the story gives it. */
export function Template_FreeChoiceBox({ width, height }: ScreenSize): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    frame: [0, 0, width, height],
    controls: [
      choiceTimer(),
      {
        type: "ui.FreeLayout",
        frame: [0, 0, width, height],
        dataField: formula(choices),
        template: {
          type: "ui.FreeLayout",
          formulas: [enableChoice()],
          controls: [
            {
              type: "ui.SelectableWindow",
              frame: [0, 0, "100%", "100%"],
              inheritProperties: true,
              zIndex: 4999,
              params: { action: acceptChoice() },
            },
            {
              type: "ui.Text",
              style: "regularUIText",
              text: "",
              frame: [0, 0],
              sizeToFit: true,
              alignmentX: 1,
              alignmentY: 1,
              margin: CAPITALS_MARGIN,
              zIndex: 5100,
              formulas: [
                formula((label) => {
                  (label as unknown as Object_Text).text =
                    choiceOf(label.parent as Object_UIElement)?.text ?? "";
                }),
              ],
            },
          ],
        },
      },
    ],
  };
}
