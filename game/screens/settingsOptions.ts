import type { ValuesOf } from "../../src/runtime/gameDataFields";
import { type Rect, rect } from "../geometry";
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
  /** Area that reacts to taps. The option's ring or switch and its text are painted inside it. */
  readonly area: Rect;
  readonly row: Row;
  readonly column: "left" | "right";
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

const screen: Row = { caption: "Layar", y: 190 };
const skippedMessages: Row = { caption: "Lewati pesan", y: 244 };
const otherSkipping: Row = { caption: "Lewati juga", y: 284 };

/**
 * Options of the settings menu, by the label to which their button jumps. The menu and the painter of its pictures both
 * read this table. After a change, run `npm run pictures`.
 */
const settingsOptions = {
  display_window: {
    area: rect(810, 176, 141, 27),
    row: screen,
    column: "left",
    words: "Jendela",
    setting: "fullScreen",
    value: false,
    isOn: localSwitch(0, "Display - Window"),
  },
  display_fullscreen: {
    area: rect(953, 172, 169, 35),
    row: screen,
    column: "right",
    words: "Layar penuh",
    setting: "fullScreen",
    value: true,
    isOn: localSwitch(1, "Display - Fullscreen"),
  },
  skipmsg_all_msg: {
    area: rect(949, 229, 131, 35),
    row: skippedMessages,
    column: "right",
    words: "Semua",
    setting: "allowSkipUnreadMessages",
    value: true,
    isOn: localSwitch(2, "Skip Msg - All Msg."),
  },
  skipmsg_seen_msg: {
    area: rect(807, 229, 117, 35),
    row: skippedMessages,
    column: "left",
    words: "Sudah\ndibaca",
    setting: "allowSkipUnreadMessages",
    value: false,
    isOn: localSwitch(3, "Skip Msg - Seen Msg."),
  },
  skip_choices: {
    area: rect(805, 266, 142, 30),
    row: otherSkipping,
    column: "left",
    words: "Pilihan",
    setting: "allowChoiceSkip",
    isOn: localSwitch(4, "Skip Choices"),
  },
  skip_voices: {
    area: rect(949, 266, 123, 31),
    row: otherSkipping,
    column: "right",
    words: "Suara",
    setting: "skipVoiceOnAction",
    isOn: localSwitch(5, "Skip Voices"),
  },
} as const satisfies Record<string, SettingsOption>;

/** All options with their labels. */
export const optionList = Object.entries<SettingsOption>(settingsOptions).map(([label, option]) => ({
  ...option,
  label,
}));

/** Areas of all options, by label. */
export const optionAreas = Object.fromEntries(optionList.map(({ label, area }) => [label, area])) as Record<
  keyof typeof settingsOptions,
  Rect
>;
