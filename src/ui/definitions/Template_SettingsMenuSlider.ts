import type { LocalizableText, UIDescriptor } from "../framework/descriptors";
import type { Formula } from "../values/Formula";
import { UIConstants } from "./Constants";

interface SettingsMenuSliderParams {
  label: LocalizableText;
  /** Of the slider itself. */
  id?: string;
  read: Formula;
  write: Formula;
}

/** A percentage of the settings: a slider under its label. */
export function Template_SettingsMenuSlider(): UIDescriptor {
  const { LAYOUT_SETTINGS_WINDOW_W, OPTION_BUTTON_H } = UIConstants;
  return {
    type: "ui.StackLayout",
    orientation: "vertical",
    sizeToFit: true,
    margin: [10, 10, 0, 0],
    controls: [
      {
        type: "ui.Text",
        style: "regularUIText",
        text: ({ label }: SettingsMenuSliderParams) => label,
        frame: [0, 0, 200, OPTION_BUTTON_H - 40],
        margin: [0, 0, 50, 0],
      },
      {
        type: "ui.Slider",
        id: ({ id }: SettingsMenuSliderParams) => id,
        frame: [80, 0, LAYOUT_SETTINGS_WINDOW_W - 110, OPTION_BUTTON_H],
        params: {
          max: 100,
          read: ({ read }: SettingsMenuSliderParams) => read,
          write: ({ write }: SettingsMenuSliderParams) => write,
        },
      },
    ],
  };
}
