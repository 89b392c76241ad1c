import type { LocalizableText } from "../../runtime/documents";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { UIDescriptor } from "../framework/descriptors";

/** Id of the open question. */
const DIALOG = "confirmationDialog";

/** Closes the question. */
export const closeConfirmation: ActionRecord = { name: "disposeControl", params: DIALOG };

/** Action that opens a question with these parameters of "ui.ConfirmationDialog". */
export function openConfirmation(params: UIDescriptor["params"]): ActionRecord {
  const descriptor = { type: "ui.ConfirmationDialog", id: DIALOG, zIndex: 90000, params };
  return { name: "createControl", params: { descriptor } };
}

/** Action that asks before it runs others. "No" only closes the question. */
export function confirmation(message: LocalizableText, acceptActions: ActionRecord[]): ActionRecord {
  return openConfirmation({ message, acceptActions, rejectActions: [closeConfirmation] });
}

/** Asks, then leaves the running game for the title. */
export function leaveGame(): ActionRecord {
  const question = {
    lcId: "ABC85CC3669B83481309BDF44B98EF11B59B",
    defaultText: "Do you really want to exit?",
  };
  return confirmation(question, [
    { name: "exitGame" },
    { name: "switchLayout", params: { name: "titleLayout", clear: true } },
  ]);
}
