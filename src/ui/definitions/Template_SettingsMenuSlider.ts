import type { LocalizableText } from "../../runtime/documents";
import type { Formula } from "../../runtime/Formula";
import type { UIDescriptor } from "../framework/descriptors";
import { UIConstants } from "./Constants";
import { settingRow } from "./settingRow";

interface SettingsMenuSliderParams {
  label: LocalizableText;
  /** Id of the slider, not of the whole row. */
  id?: string;
  read: Formula;
  write: Formula;
}

/** Slider with a label, for a setting in per cent. */
export function Template_SettingsMenuSlider(): UIDescriptor {
  const { LAYOUT_SETTINGS_WINDOW_W, OPTION_BUTTON_H } = UIConstants;
  return settingRow(({ label }: SettingsMenuSliderParams) => label, [200, OPTION_BUTTON_H - 40], {
    type: "ui.Slider",
    id: ({ id }: SettingsMenuSliderParams) => id,
    frame: [80, 0, LAYOUT_SETTINGS_WINDOW_W - 110, OPTION_BUTTON_H],
    params: {
      max: 100,
      read: ({ read }: SettingsMenuSliderParams) => read,
      write: ({ write }: SettingsMenuSliderParams) => write,
    },
  });
}
