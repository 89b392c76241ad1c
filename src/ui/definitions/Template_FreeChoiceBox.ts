/*
 * Shows the current choices without a list layout: each choice is a free-standing control in a
 * container that covers the screen.
 */
import { formula } from "../../runtime/Formula";
import type { UIDescriptor } from "../framework/descriptors";
import { FULL_SIZE } from "./Constants";
import { choiceButtonControls, currentChoices, enableChoiceFormula } from "./choiceEntries";
import { choiceTimer } from "./choiceTimer";
import type { ScreenSize } from "./ScreenSize";

/** Choices at positions that the story sets. */
export function Template_FreeChoiceBox({ width, height }: ScreenSize): UIDescriptor {
  // The entry template has no frame of its own, and its button fills whatever area the entry gets.
  return {
    type: "ui.FreeLayout",
    frame: [0, 0, width, height],
    controls: [
      choiceTimer(),
      {
        type: "ui.FreeLayout",
        frame: [0, 0, width, height],
        dataField: formula(currentChoices),
        template: {
          type: "ui.FreeLayout",
          formulas: [enableChoiceFormula()],
          controls: choiceButtonControls(4, FULL_SIZE),
        },
      },
    ],
  };
}
