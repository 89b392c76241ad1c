import type { ValuesOf } from "../../src/runtime/gameDataFields";
import type { Rect } from "../geometry";
import { localSwitch, type Variable } from "../names/variables";

type Settings = ValuesOf<"settings">;
/** Name of a setting that is either on or off. */
type SwitchSetting = {
  [Name in keyof Settings]: Settings[Name] extends boolean ? Name : never;
}[keyof Settings];

/** Line of the settings menu with a caption and up to two options. */
interface Row {
  readonly caption: string;
  /** Vertical centre. */
  readonly y: number;
}

export interface SettingsOption {
  readonly row: Row;
  readonly column: keyof typeof columns;
  /** Painted text, which can have two lines. */
  readonly words: string;
  readonly setting: SwitchSetting;
  /**
   * Value that the setting gets when the player taps the option. Options with a `value` form pairs, of which exactly one
   * is on. An option without a `value` is a switch of its own, which each tap turns on or off.
   */
  readonly value?: boolean;
  /** Local variable of the menu, which is on while the option is highlighted. */
  readonly isOn: Variable<"switch">;
}

const columns = { left: { x: 814, width: 145 }, right: { x: 959, width: 211 } } as const;
const HEIGHT = 40;

const screen: Row = { caption: "Layar", y: 190 };
const skippedMessages: Row = { caption: "Lewati pesan", y: 239 };
const otherSkipping: Row = { caption: "Lewati juga", y: 284 };

/**
 * Options of the settings menu, by the label to which their button jumps. The menu and the painter of its pictures both
 * read this table. After a change, run `npm run pictures`.
 */
const settingsOptions = {
  display_window: {
    row: screen,
    column: "left",
    words: "Jendela",
    setting: "fullScreen",
    value: false,
    isOn: localSwitch(0, "Display - Window"),
  },
  display_fullscreen: {
    row: screen,
    column: "right",
    words: "Layar penuh",
    setting: "fullScreen",
    value: true,
    isOn: localSwitch(1, "Display - Fullscreen"),
  },
  skipmsg_all_msg: {
    row: skippedMessages,
    column: "right",
    words: "Semua",
    setting: "allowSkipUnreadMessages",
    value: true,
    isOn: localSwitch(2, "Skip Msg - All Msg."),
  },
  skipmsg_seen_msg: {
    row: skippedMessages,
    column: "left",
    words: "Sudah\ndibaca",
    setting: "allowSkipUnreadMessages",
    value: false,
    isOn: localSwitch(3, "Skip Msg - Seen Msg."),
  },
  skip_choices: {
    row: otherSkipping,
    column: "left",
    words: "Pilihan",
    setting: "allowChoiceSkip",
    isOn: localSwitch(4, "Skip Choices"),
  },
  skip_voices: {
    row: otherSkipping,
    column: "right",
    words: "Suara tokoh",
    setting: "skipVoiceOnAction",
    isOn: localSwitch(5, "Skip Voices"),
  },
} as const satisfies Record<string, SettingsOption>;

/** Returns the area of an option, which reacts to taps. It contains the option's painted ring or switch and its text. */
const areaOf = ({ row, column }: SettingsOption): Rect => ({
  ...columns[column],
  y: row.y - HEIGHT / 2,
  height: HEIGHT,
});

/** All options with their labels and areas. */
export const optionList = Object.entries<SettingsOption>(settingsOptions).map(([label, option]) => ({
  ...option,
  label,
  area: areaOf(option),
}));

/** Areas of all options, by label. */
export const optionAreas = Object.fromEntries(optionList.map(({ label, area }) => [label, area])) as Record<
  keyof typeof settingsOptions,
  Rect
>;
