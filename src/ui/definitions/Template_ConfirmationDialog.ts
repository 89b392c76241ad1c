/*
 * Asks the player a question and offers two answers, each with its own list of actions. A modal
 * panel covers the whole screen below the question, so the controls behind it cannot be used
 * meanwhile. The message and both lists come from the parameters, and the answers pass their list
 * on unchanged.
 */
import type { LocalizableText } from "../../runtime/documents";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { Placeholder, UIDescriptor } from "../framework/descriptors";
import { fitTextFormula } from "./labels";
import type { ScreenSize } from "./ScreenSize";

interface ConfirmationDialogParams {
  message: LocalizableText;
  /**
   * The dialog adds no closing action of its own, so each list has to contain one.
   */
  acceptActions: ActionRecord[];
  rejectActions: ActionRecord[];
}

/** Question with "Yes" and "No" over the darkened screen. */
export function Template_ConfirmationDialog({ width, height }: ScreenSize): UIDescriptor {
  // The z-indexes build the dialog from back to front: the panel at 1000, the window at 90000, the
  // texts at 91000. "Yes" is placed 100 pixels from the left, and "No" is aligned right with a
  // margin of 100, so the two mirror each other in the window, which is 700 wide.
  return {
    type: "ui.FreeLayout",
    frame: [0, 0, width, height],
    order: 100000,
    controls: [
      { type: "ui.Panel", modal: true, frame: [0, 0, width, height], color: [0, 0, 0, 127], zIndex: 1000 },
      {
        type: "ui.FreeLayout",
        sizeToFit: true,
        alignmentX: "center",
        alignmentY: "center",
        anchor: [0.5, 0.5],
        controls: [
          {
            type: "ui.Window",
            frame: [0, 0, 700, 200],
            inheritProperties: true,
            anchor: [0.5, 0.5],
            zIndex: 90000,
          },
          {
            type: "ui.Text",
            style: "regularUIText",
            text: ({ message }: ConfirmationDialogParams) => message,
            formulas: [fitTextFormula()],
            sizeToFit: true,
            alignmentX: "center",
            alignmentY: "center",
            margin: [0, 0, 0, 50],
            zIndex: 91000,
          },
          {
            ...answerButton(
              "FC0009F469943746CB8B56E9DB5D0167E780",
              "Yes",
              ({ acceptActions }: ConfirmationDialogParams) => acceptActions,
            ),
            frame: [100],
            margin: [0, 0, 0, 50],
          },
          {
            ...answerButton(
              "9A0CF5736CCFD24B94787354C578BE488209",
              "No",
              ({ rejectActions }: ConfirmationDialogParams) => rejectActions,
            ),
            alignmentX: "right",
            margin: [0, 0, 100, 50],
          },
        ],
      },
    ],
  };
}

function answerButton(lcId: string, defaultText: string, actions: Placeholder): UIDescriptor {
  // Sets only what both answers share. The caller spreads the result and adds the horizontal
  // position and the margin. The text itself carries the actions, so there is no button window
  // around it.
  return {
    type: "ui.FreeLayout",
    sizeToFit: true,
    inheritProperties: true,
    alignmentY: "bottom",
    controls: [
      {
        type: "ui.Text",
        style: "regularUIText",
        text: { lcId, defaultText },
        sizeToFit: true,
        inheritProperties: true,
        order: 1001,
        zIndex: 91000,
        actions,
      },
    ],
  };
}
