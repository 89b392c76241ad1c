/*
 * Builds a row of minutes, a colon and seconds for the choice timer held in
 * `GameManager.tempFields`. The row and its numbers update continuously, so they look the timer up
 * again each time and keep no reference to it.
 */
import type { Component_Timer } from "../../animation/Component_Timer";
import { formula } from "../../runtime/Formula";
import { GameManager } from "../../services";
import type { UIDescriptor } from "../framework/descriptors";
import { textFormula } from "./labels";

function currentChoiceTimer(): Component_Timer | undefined {
  return GameManager.tempFields.choiceTimer?.behavior;
}

/** Returns a row that shows the remaining time for a choice, in minutes and seconds. */
export function choiceTimer(): UIDescriptor {
  const text = { type: "ui.Text", style: "choiceTimerText", sizeToFit: true };
  // Pads to two digits, so 5 shows as "05". Without a timer the number is 0.
  const numberText = (unit: "minutes" | "seconds"): UIDescriptor => ({
    ...text,
    text: "",
    format: "%02d",
    updateBehavior: "continuous",
    formulas: [textFormula(() => currentChoiceTimer()?.[unit] ?? 0)],
  });
  return {
    type: "ui.StackLayout",
    sizeToFit: true,
    alignmentX: "center",
    visible: false,
    updateBehavior: "continuous",
    formulas: [
      formula((row) => {
        // A missing timer, a stopped one or an unset `choiceTimerVisible` hides the row.
        row.visible = Boolean(currentChoiceTimer()?.isRunning && GameManager.tempFields.choiceTimerVisible);
      }),
    ],
    controls: [numberText("minutes"), { ...text, text: ":" }, { ...numberText("seconds"), id: "seconds" }],
  };
}
