/*
 * Puts a confirmation dialog between a click and its effect. A click runs just the action that
 * opens the dialog; the caller's two action lists are handed to the dialog, which runs one of them
 * after the answer.
 */
import type { LocalizableText } from "../../runtime/documents";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { UIDescriptor } from "../framework/descriptors";
import { FULL_SIZE } from "./Constants";
import { openConfirmationAction } from "./confirmation";
import { buttonLabel, fitTextFormula } from "./labels";

interface ConfirmationButtonParams {
  text: LocalizableText;
  /**
   * This is the question in the dialog, whereas `text` is the label of the button.
   */
  confirmationMessage: LocalizableText;
  /**
   * `acceptActions` and `rejectActions` must end with `closeConfirmationAction`, because the dialog does not close
   * automatically.
   */
  acceptActions: ActionRecord[];
  rejectActions: ActionRecord[];
}

/** Button that opens a confirmation dialog before it runs its actions. */
export function Template_ConfirmationButton(): UIDescriptor {
  // The values are functions of the button's parameters, because the parameters are not known yet
  // when the template builds this action.
  const openDialog = openConfirmationAction({
    message: ({ confirmationMessage }: ConfirmationButtonParams) => confirmationMessage,
    acceptActions: ({ acceptActions }: ConfirmationButtonParams) => acceptActions,
    rejectActions: ({ rejectActions }: ConfirmationButtonParams) => rejectActions,
  });
  return {
    type: "ui.FreeLayout",
    controls: [
      {
        type: "ui.SelectableWindow",
        frame: FULL_SIZE,
        margin: [0, 0, 0, 30],
        zIndex: 4999,
        params: { action: { event: "onAction", ...openDialog } },
      },
      buttonLabel({ text: ({ text }: ConfirmationButtonParams) => text, formulas: [fitTextFormula()] }),
    ],
  };
}
