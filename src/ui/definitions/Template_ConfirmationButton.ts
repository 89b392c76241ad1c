import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { LocalizableText, UIDescriptor } from "../framework/descriptors";
import { CAPITALS_MARGIN } from "./Constants";

interface ConfirmationButtonParams {
  text: LocalizableText;
  confirmationMessage: LocalizableText;
  /** Both lists end by disposing "confirmationDialog". */
  acceptActions: ActionRecord[];
  rejectActions: ActionRecord[];
}

/** A button that asks before it does anything. */
export function Template_ConfirmationButton(): UIDescriptor {
  const dialog = {
    id: "confirmationDialog",
    type: "ui.ConfirmationDialog",
    zIndex: 90000,
    params: {
      message: ({ confirmationMessage }: ConfirmationButtonParams) => confirmationMessage,
      acceptActions: ({ acceptActions }: ConfirmationButtonParams) => acceptActions,
      rejectActions: ({ rejectActions }: ConfirmationButtonParams) => rejectActions,
    },
  };
  return {
    type: "ui.FreeLayout",
    controls: [
      {
        type: "ui.SelectableWindow",
        frame: [0, 0, "100%", "100%"],
        margin: [0, 0, 0, 30],
        zIndex: 4999,
        params: { action: { event: "onAction", name: "createControl", params: { descriptor: dialog } } },
      },
      {
        type: "ui.Text",
        style: "regularUIText",
        text: ({ text }: ConfirmationButtonParams) => text,
        frame: [0, 0],
        sizeToFit: true,
        alignmentX: "center",
        alignmentY: "center",
        margin: CAPITALS_MARGIN,
        zIndex: 5100,
      },
    ],
  };
}
