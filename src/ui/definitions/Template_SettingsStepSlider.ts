/*
 * Puts a `ui.StepSlider` into a labelled settings row and forwards the caller's params. `read` and
 * `write` deal in step indexes, which also select the label from `data`.
 */
import type { LocalizableText } from "../../runtime/documents";
import type { Formula } from "../../runtime/Formula";
import type { UIDescriptor } from "../framework/descriptors";
import { UIConstants } from "./Constants";
import { settingRow } from "./settingRow";

interface SettingsStepSliderParams {
  label: LocalizableText;
  /**
   * Defaults to 5. `data` needs a label for each step that the knob can reach, because the slider
   * uses the step as index.
   */
  steps?: number;
  /** Labels of the steps, from left to right. */
  data: LocalizableText[];
  read: Formula;
  write: Formula;
}

/** Step slider with a label, for a setting with a few values. */
export function Template_SettingsStepSlider(): UIDescriptor {
  const { LAYOUT_SETTINGS_WINDOW_W, OPTION_BUTTON_H } = UIConstants;
  return settingRow(({ label }: SettingsStepSliderParams) => label, [350, OPTION_BUTTON_H - 30], {
    type: "ui.StepSlider",
    frame: [40, 0, LAYOUT_SETTINGS_WINDOW_W - 150, OPTION_BUTTON_H + 30],
    params: {
      steps: ({ steps = 5 }: SettingsStepSliderParams) => steps,
      data: ({ data }: SettingsStepSliderParams) => data,
      read: ({ read }: SettingsStepSliderParams) => read,
      write: ({ write }: SettingsStepSliderParams) => write,
    },
  });
}
