import type { Steps } from "../builders/command";
import { callEvent, ifSwitch, label, waitForButton, waitFrames } from "../builders/flow";
import { jumpButton, showImageMap } from "../builders/imageMaps";
import { showPicture } from "../builders/pictures";
import { fadeInScreen, freezeScreen, returnToPreviousScene } from "../builders/scenes";
import type { GameScreen } from "../builders/screen";
import { readGameData, saveSettings, settings, writeGameData } from "../builders/system";
import { setSwitch, toggleSwitch } from "../builders/values";
import { settingsMenu as geometry } from "../geometry";
import { eventUids } from "../names/events";
import type { PictureName } from "../names/pictures";
import { globalNumber, globalSwitch, oneBasedIndex } from "../names/variables";
import { optionList, type SettingsOption } from "./settingsOptions";
import { onSliderDrags, showSliderSettings, showSliders } from "./settingsSliders";

const { buttons } = geometry;

// "Settings_Selected" must look different from "Settings_Hover". Otherwise, an option that the player has just turned
// off would look selected, because the mouse is still over it.
const showPanel = showImageMap(100, {
  pictures: { ground: "Settings_Idle", hover: "Settings_Hover", selected: "Settings_Selected" },
  buttons: [
    jumpButton(buttons.back, "back"),
    ...optionList.map(({ area, label, isOn }) => jumpButton(area, label, { toggles: isOn })),
    jumpButton(buttons.title, "title", { enabledBy: globalSwitch("In Game") }),
    jumpButton(buttons.reset_global, "reset_global"),
  ],
});

/** Hides the button "back to title" behind a picture if no game is running. */
const coverTitleButton = ifSwitch(globalSwitch("In Game"), false, [
  showPicture(20, "Settings_NoTitle", { at: buttons.title, zOrder: 500, atOnce: true }),
]);

/** Highlights an option if it matches the current value of its setting. */
const showOptionState = ({ setting, value, isOn }: SettingsOption): Steps => [
  readGameData(settings[setting], isOn),
  value === false ? toggleSwitch(isOn) : [],
];

/**
 * Steps that run when the player taps an option. Its button has already toggled the variable `isOn`. If the option is
 * part of a pair, both variables of the pair are set again.
 */
const onOptionTaps: Steps = optionList.map(({ label: name, setting, value, isOn }) => [
  label(name),
  writeGameData(settings[setting], value ?? isOn),
  value === undefined ? [] : optionList.filter((option) => option.setting === setting).map(showOptionState),
  saveSettings(),
  waitForButton(),
]);

/** Returns the steps for the button `name`: ask `question`, and run `event` after "Yes". */
const onButtonWithConfirmation = (
  name: keyof typeof buttons,
  question: PictureName,
  event: "Back to Title" | "Reset Global Data",
): Steps => [
  label(name),
  saveSettings(),
  callEvent("Confirm", question, eventUids[event], oneBasedIndex(globalNumber("Confirmation Result"))),
  waitForButton(),
];

export const settingsMenu: GameScreen = {
  name: "Settings Menu",
  order: 4,
  steps: [
    freezeScreen(),
    showPanel,
    coverTitleButton,
    showSliders,
    optionList.map(showOptionState),
    showSliderSettings,
    // Wait until the highlighted buttons are drawn, so that they fade in with the rest.
    waitFrames(1),
    fadeInScreen({ plain: false }),
    waitForButton(),
    onOptionTaps,
    onSliderDrags,
    onButtonWithConfirmation("title", "Prompt_Quit", "Back to Title"),
    onButtonWithConfirmation("reset_global", "Prompt_Reset", "Reset Global Data"),
    label("back"),
    saveSettings(),
    setSwitch(globalSwitch("In Settings Menu"), false),
    returnToPreviousScene(),
    waitForButton(),
  ],
};
