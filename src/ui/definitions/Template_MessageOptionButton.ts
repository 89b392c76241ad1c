/*
 * Builds a diamond and a label that share one list of actions, so a tap on either has the same
 * effect. The tap flips `ui.selected` on both controls, lets `write` store the state, and then
 * runs the optional actions. Between taps, a continuous formula copies the result of `read` back
 * to both controls.
 */
import type { LocalizableText } from "../../runtime/documents";
import { type Formula, formula } from "../../runtime/Formula";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { UIConstants } from "./Constants";
import { formulaWithParam } from "./formulaWithParam";

interface MessageOptionButtonParams {
  label: LocalizableText;
  /** Returns whether the option is on. */
  read?: Formula;
  /** Reads the new state from the control's `ui.selected` and stores it. */
  write: Formula;
  /**
   * The actions run after `write`, so their conditions can test the state that it has just stored.
   */
  action1?: ActionRecord;
  action2?: ActionRecord;
}

/** Small diamond with a label. A tap on either toggles the option and then runs the actions. */
export function Template_MessageOptionButton(): UIDescriptor {
  // The toggle must come before `write`, which receives the pressed control and may read its
  // `ui.selected`. In the reverse order it would see the old state.
  const actions = [
    {
      name: "executeFormulas",
      params: [
        formula(toggleOption),
        formulaWithParam(
          ({ write }: MessageOptionButtonParams) => write,
          (pressed, write) => write.exec(pressed),
        ),
      ],
    },
    ({ action1 }: MessageOptionButtonParams) => action1,
    ({ action2 }: MessageOptionButtonParams) => action2,
  ];
  return {
    type: "ui.StackLayout",
    style: "messageOptionButton",
    sizeToFit: true,
    controls: [
      {
        type: "ui.Image",
        style: "messageOptionButton",
        image: UIConstants.OPTION_BUTTON_MSG_IMAGE_OFF,
        inheritProperties: true,
        margin: [0, 0, 11, 0],
        updateBehavior: "continuous",
        formulas: [formulaWithParam(({ read }: MessageOptionButtonParams) => read, showOptionState)],
        actions,
      },
      {
        type: "ui.Text",
        style: "regularUIText",
        text: ({ label }: MessageOptionButtonParams) => label,
        inheritProperties: true,
        sizeToFit: true,
        alignmentY: "center",
        actions,
      },
    ],
  };
}

/**
 * The diamond, as first control, holds the state that counts, whichever control was pressed. If it
 * is missing, the new state is true.
 */
function toggleOption({ parent }: Object_UIElement): void {
  setSelected(parent as Object_UIElement, !(parent as Object_UIElement).controls?.[0]?.ui.selected);
}

/** Shows the option's current state, which can also change without a tap. */
function showOptionState(diamond: Object_UIElement, read: Formula | undefined): void {
  if (read) setSelected(diamond.parent as Object_UIElement, Boolean(read.exec(diamond)));
}

/**
 * Keeps diamond and label in step, and skips empty places in the list of controls.
 */
function setSelected({ controls }: Object_UIElement, isSelected: boolean): void {
  for (const control of controls ?? []) if (control) control.ui.selected = isSelected;
}
