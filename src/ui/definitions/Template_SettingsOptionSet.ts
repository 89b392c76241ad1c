import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { LocalizableText, UIDescriptor } from "../framework/descriptors";
import type { Formula } from "../values/Formula";
import { UIConstants } from "./Constants";

interface SettingsOptionSetParams {
  label: LocalizableText;
  /** "On" and "Off" in the player's language when left out. */
  onLabel?: LocalizableText;
  offLabel?: LocalizableText;
  onAction?: ActionRecord;
  offAction?: ActionRecord;
  group?: string;
  read: Formula;
  write: Formula;
}

const ON = { lcId: "DB87E66F8299B549E56B2F048040DA406BCC", defaultText: "On" };
const OFF = { lcId: "2D23328A3B4F80462E7AB2F8CD3996B20665", defaultText: "Off" };

/** A yes or no of the settings: two option buttons under their label. */
export function Template_SettingsOptionSet(): UIDescriptor {
  return {
    type: "ui.StackLayout",
    orientation: "vertical",
    sizeToFit: true,
    margin: [10, 10, 0, 0],
    controls: [
      {
        type: "ui.Text",
        style: "regularUIText",
        text: ({ label }: SettingsOptionSetParams) => label,
        frame: [0, 0, 300, UIConstants.OPTION_BUTTON_H - 30],
      },
      {
        type: "ui.OptionButtonSet",
        frame: [80, 0, 330, UIConstants.OPTION_BUTTON_H],
        params: {
          onLabel: ({ onLabel }: SettingsOptionSetParams) => onLabel ?? ON,
          offLabel: ({ offLabel }: SettingsOptionSetParams) => offLabel ?? OFF,
          onAction: ({ onAction }: SettingsOptionSetParams) => onAction,
          offAction: ({ offAction }: SettingsOptionSetParams) => offAction,
          group: ({ group }: SettingsOptionSetParams) => group,
          read: ({ read }: SettingsOptionSetParams) => read,
          write: ({ write }: SettingsOptionSetParams) => write,
        },
      },
    ],
  };
}
