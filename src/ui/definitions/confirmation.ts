import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { LocalizableText } from "../framework/descriptors";

/** Id of the open question. */
const DIALOG = "confirmationDialog";

/** Closes the question. */
export const closeConfirmation: ActionRecord = { name: "disposeControl", params: DIALOG };

/** Action that asks before it runs others. "No" only closes the question. */
export function confirmation(message: LocalizableText, acceptActions: ActionRecord[]): ActionRecord {
  return {
    name: "createControl",
    params: {
      descriptor: {
        type: "ui.ConfirmationDialog",
        id: DIALOG,
        zIndex: 90000,
        params: { message, acceptActions, rejectActions: [closeConfirmation] },
      },
    },
  };
}
