import type { LocalizableText } from "../../runtime/documents";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { UIDescriptor } from "../framework/descriptors";
import { FULL_SIZE } from "./Constants";
import { openConfirmationAction } from "./confirmation";
import { buttonLabel, fitTextFormula } from "./labels";

interface ConfirmationButtonParams {
  text: LocalizableText;
  confirmationMessage: LocalizableText;
  /** Both lists end with `closeConfirmation`. */
  acceptActions: ActionRecord[];
  rejectActions: ActionRecord[];
}

/** A button that asks before it does anything. */
export function Template_ConfirmationButton(): UIDescriptor {
  const ask = openConfirmationAction({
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
        params: { action: { event: "onAction", ...ask } },
      },
      buttonLabel({ text: ({ text }: ConfirmationButtonParams) => text, formulas: [fitTextFormula()] }),
    ],
  };
}
