import type { LocalizableText } from "../../runtime/documents";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { UIDescriptor } from "../framework/descriptors";

/** Id of the open question. */
const DIALOG_ID = "confirmationDialog";

/** Closes the question. */
export const closeConfirmationAction: ActionRecord = { name: "disposeControl", params: DIALOG_ID };

/** Action that opens a question with these parameters of "ui.ConfirmationDialog". */
export function openConfirmationAction(params: UIDescriptor["params"]): ActionRecord {
  const descriptor = { type: "ui.ConfirmationDialog", id: DIALOG_ID, zIndex: 90000, params };
  return { name: "createControl", params: { descriptor } };
}

/** Action that asks before it runs others. "No" only closes the question. */
export function confirmationAction(message: LocalizableText, acceptActions: ActionRecord[]): ActionRecord {
  return openConfirmationAction({ message, acceptActions, rejectActions: [closeConfirmationAction] });
}

/** Asks, then leaves the running game for the title. */
export function confirmExitToTitleAction(): ActionRecord {
  const question = {
    lcId: "ABC85CC3669B83481309BDF44B98EF11B59B",
    defaultText: "Do you really want to exit?",
  };
  return confirmationAction(question, [
    { name: "exitGame" },
    { name: "switchLayout", params: { name: "titleLayout", clear: true } },
  ]);
}
