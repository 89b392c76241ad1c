import type { Steps } from "../builders/command";
import { callEvent, ifSwitch, label, waitForButton, waitFrames } from "../builders/flow";
import { jumpButton, showImageMap } from "../builders/imageMaps";
import { showPicture } from "../builders/pictures";
import { fadeInScreen, freezeScreen, returnToPreviousScene } from "../builders/scenes";
import type { GameScreen } from "../builders/screen";
import { readSetting, saveSettings, writeSwitchSetting } from "../builders/system";
import { setSwitch, toggleSwitch } from "../builders/values";
import { settingsMenu as geometry } from "../geometry";
import { eventUids } from "../names/events";
import type { PictureName } from "../names/pictures";
import { globalNumber, globalSwitch, localSwitch, oneBasedIndex } from "../names/variables";
import { onSliderDrags, showSliderSettings, showSliders } from "./settingsSliders";

const { buttons } = geometry;

// Each switch highlights a button. `windowed` and `fullScreen` are opposite, and so are `skipAll` and `skipSeen`.
const windowed = localSwitch(0, "Display - Window");
const fullScreen = localSwitch(1, "Display - Fullscreen");
const skipAll = localSwitch(2, "Skip Msg - All Msg.");
const skipSeen = localSwitch(3, "Skip Msg - Seen Msg.");
const skipChoices = localSwitch(4, "Skip Choices");
const stopVoices = localSwitch(5, "Skip Voices");

// "Settings_Selected" must look different from "Settings_Hover". Otherwise, an option that the player has just turned
// off would look selected, because the mouse is still over it.
const showPanel = showImageMap(100, {
  pictures: { ground: "Settings_Idle", hover: "Settings_Hover", selected: "Settings_Selected" },
  buttons: [
    jumpButton(buttons.back, "back"),
    jumpButton(buttons.display_window, "display_window", { toggles: windowed }),
    jumpButton(buttons.display_fullscreen, "display_fullscreen", { toggles: fullScreen }),
    jumpButton(buttons.skipmsg_all_msg, "skipmsg_all_msg", { toggles: skipAll }),
    jumpButton(buttons.skipmsg_seen_msg, "skipmsg_seen_msg", { toggles: skipSeen }),
    jumpButton(buttons.skip_choices, "skip_choices", { toggles: skipChoices }),
    jumpButton(buttons.skip_voices, "skip_voices", { toggles: stopVoices }),
    jumpButton(buttons.title, "title", { enabledBy: globalSwitch("In Game") }),
    jumpButton(buttons.reset_global, "reset_global"),
  ],
});

/** Hides the button "back to title" behind a picture if no game is running. */
const coverTitleButton = ifSwitch(globalSwitch("In Game"), false, [
  showPicture(20, "Settings_NoTitle", { at: buttons.title, zOrder: 500, atOnce: true }),
]);

const readDisplay: Steps = [
  readSetting("fullScreen", fullScreen),
  readSetting("fullScreen", windowed),
  toggleSwitch(windowed),
];

const readSkipping: Steps = [
  readSetting("allowSkipUnreadMessages", skipAll),
  readSetting("allowSkipUnreadMessages", skipSeen),
  toggleSwitch(skipSeen),
];

/** Returns the steps for the button `name`: run `steps`, then save all settings. */
const onSettingButton = (name: keyof typeof buttons, steps: Steps): Steps => [
  label(name),
  steps,
  saveSettings(),
  waitForButton(),
];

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
    readDisplay,
    readSkipping,
    readSetting("allowChoiceSkip", skipChoices),
    readSetting("skipVoiceOnAction", stopVoices),
    showSliderSettings,
    // Wait until the highlighted buttons are drawn, so that they fade in with the rest.
    waitFrames(1),
    fadeInScreen({ plain: false }),
    waitForButton(),
    onSettingButton("display_window", [writeSwitchSetting("fullScreen", false), readDisplay]),
    onSettingButton("display_fullscreen", [writeSwitchSetting("fullScreen", true), readDisplay]),
    onSettingButton("skipmsg_all_msg", [writeSwitchSetting("allowSkipUnreadMessages", true), readSkipping]),
    onSettingButton("skipmsg_seen_msg", [writeSwitchSetting("allowSkipUnreadMessages", false), readSkipping]),
    onSettingButton("skip_choices", [writeSwitchSetting("allowChoiceSkip", skipChoices)]),
    onSettingButton("skip_voices", [writeSwitchSetting("skipVoiceOnAction", stopVoices)]),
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
