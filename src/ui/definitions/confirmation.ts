import type { LocalizableText } from "../../runtime/documents";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { UIDescriptor } from "../framework/descriptors";

const DIALOG_ID = "confirmationDialog";

export const closeConfirmationAction: ActionRecord = { name: "disposeControl", params: DIALOG_ID };

export function openConfirmationAction(params: UIDescriptor["params"]): ActionRecord {
  const descriptor = { type: "ui.ConfirmationDialog", id: DIALOG_ID, zIndex: 90000, params };
  return { name: "createControl", params: { descriptor } };
}

/** Returns an action that opens a dialog. "Yes" runs `acceptActions`; "No" only closes the dialog. */
export function confirmationAction(message: LocalizableText, acceptActions: ActionRecord[]): ActionRecord {
  return openConfirmationAction({ message, acceptActions, rejectActions: [closeConfirmationAction] });
}

/** Returns an action that asks for confirmation, then exits the running game to the title. */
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
