/*
 * Puts a `ui.OptionButtonSet` into a labelled settings row and hands the caller's params on to it.
 * It adds only the default labels; the set itself turns the one `read` and `write` pair into an
 * "off" and an "on" button.
 */
import type { LocalizableText } from "../../runtime/documents";
import type { Formula } from "../../runtime/Formula";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { UIDescriptor } from "../framework/descriptors";
import { UIConstants } from "./Constants";
import { settingRow } from "./settingRow";

interface SettingsOptionSetParams {
  label: LocalizableText;
  /** Defaults to "On" in the player's language. */
  onLabel?: LocalizableText;
  offLabel?: LocalizableText;
  onAction?: ActionRecord;
  offAction?: ActionRecord;
  /**
   * Passed to both buttons, so that selecting one turns the other off.
   */
  group?: string;
  read: Formula;
  write: Formula;
}

/**
 * Used when the caller gives no label of its own. The id lets the text be localized.
 */
const ON = { lcId: "DB87E66F8299B549E56B2F048040DA406BCC", defaultText: "On" };
const OFF = { lcId: "2D23328A3B4F80462E7AB2F8CD3996B20665", defaultText: "Off" };

/** Label with two option buttons, for a setting that is on or off. */
export function Template_SettingsOptionSet(): UIDescriptor {
  const { OPTION_BUTTON_H } = UIConstants;
  return settingRow(({ label }: SettingsOptionSetParams) => label, [300, OPTION_BUTTON_H - 30], {
    type: "ui.OptionButtonSet",
    frame: [80, 0, 330, OPTION_BUTTON_H],
    params: {
      // Falls back for a label that is null or undefined, separately for each button, so a caller
      // may replace just one.
      onLabel: ({ onLabel }: SettingsOptionSetParams) => onLabel ?? ON,
      offLabel: ({ offLabel }: SettingsOptionSetParams) => offLabel ?? OFF,
      onAction: ({ onAction }: SettingsOptionSetParams) => onAction,
      offAction: ({ offAction }: SettingsOptionSetParams) => offAction,
      group: ({ group }: SettingsOptionSetParams) => group,
      read: ({ read }: SettingsOptionSetParams) => read,
      write: ({ write }: SettingsOptionSetParams) => write,
    },
  });
}
