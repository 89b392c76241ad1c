/*
 * Shows the current choices as rows of a scroll view and places the view according to the message
 * on screen. The rows come from `currentChoices` through one row template, whose formula handles
 * whether a choice is enabled. The timer is a separate control beside the view, so it does not
 * scroll with the choices.
 */
import { formula } from "../../runtime/Formula";
import { fullScreenMessageBox } from "../../runtime/messageBoxes";
import { SceneManager } from "../../services";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_Message } from "../framework/Object_Message";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { choiceButtonControls, currentChoices, enableChoiceFormula } from "./choiceEntries";
import { choiceTimer } from "./choiceTimer";
import type { ScreenSize } from "./ScreenSize";

/** Scrolling column of choices, with the remaining time to choose above it. */
export function Template_ChoiceBox({ width, height }: ScreenSize): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    frame: [0, 0, width, height],
    controls: [
      choiceTimer(),
      {
        type: "ui.VerticalScrollView",
        frame: [0, 30, width, height - 220],
        sizeToFit: true,
        alignmentX: "center",
        margin: [0, 200, 0, 0],
        formulas: [formula(moveBelowMessage)],
        params: { dataField: formula(currentChoices), template: choiceRow() },
      },
    ],
  };
}

/** Moves the choices below the text of the full-screen message box. */
function moveBelowMessage(view: Object_UIElement): void {
  // Both the message control and a visible text element are required. If either is missing or the
  // text is hidden, the view keeps the position from its layout.
  const find = (id: string) => SceneManager.objectById(id);
  const control = find(fullScreenMessageBox.messageId) as Object_Message | null;
  if (!control || !(find(fullScreenMessageBox.textId) as Object_UIElement | null)?.visible) return;
  // Leaves a gap of 20 pixels below the text: if the renderer stands at 300, the choices start at
  // 320.
  view.dstRect.y = control.textRenderer.currentY + 20;
}

function choiceRow(): UIDescriptor {
  // The choice text stays on one line, as `wordWrap` is off, while `formatting` lets it contain
  // text codes.
  return {
    type: "ui.FreeLayout",
    id: "choiceEntry",
    style: "choiceBoxEntry",
    alignmentX: "center",
    sizeToFit: true,
    margin: [0, 20, 0, 10],
    formulas: [enableChoiceFormula()],
    controls: choiceButtonControls(5, [0, 0, 750, 50], {
      inheritProperties: true,
      formatting: true,
      wordWrap: false,
    }),
  };
}
