import type { Steps } from "../builders/command";
import { callEvent, idle, ifSwitch, label, waitFrames } from "../builders/flow";
import { jumpButton, showImageMap } from "../builders/imageMaps";
import { showPicture } from "../builders/pictures";
import { freeze, returnToPreviousScene, reveal } from "../builders/scenes";
import type { GameScreen } from "../builders/screen";
import { readSetting, saveSettings, writeSwitchSetting } from "../builders/system";
import { setSwitch, toggle } from "../builders/values";
import { settingsMenu as geometry } from "../geometry";
import { eventUids } from "../names/events";
import type { PictureName } from "../names/pictures";
import { globalNumber, globalSwitch, localSwitch, numberOf } from "../names/variables";
import { followSliders, readSliders, showSliders } from "./settingsSliders";

const { buttons } = geometry;

// Each lights a button. The first four are two pairs of opposites.
const windowed = localSwitch(0, "Display - Window");
const fullScreen = localSwitch(1, "Display - Fullscreen");
const skipAll = localSwitch(2, "Skip Msg - All Msg.");
const skipSeen = localSwitch(3, "Skip Msg - Seen Msg.");
const skipChoices = localSwitch(4, "Skip Choices");
const stopVoices = localSwitch(5, "Skip Voices");

// An option has a look of its own while it is on: under a mouse that has just switched it off it would still seem on.
const showPanel = showImageMap(100, {
  looks: { ground: "Settings_Idle", hover: "Settings_Hover", selected: "Settings_Selected" },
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

/** Outside a game there is none to leave: the button is covered with paper. */
const coverTitleButton = ifSwitch(globalSwitch("In Game"), false, [
  showPicture(20, "Settings_NoTitle", { at: buttons.title, zOrder: 500, atOnce: true }),
]);

const readDisplay: Steps = [
  readSetting("fullScreen", fullScreen),
  readSetting("fullScreen", windowed),
  toggle(windowed),
];

const readSkipping: Steps = [
  readSetting("allowSkipUnreadMessages", skipAll),
  readSetting("allowSkipUnreadMessages", skipSeen),
  toggle(skipSeen),
];

/** What a button changes; the device may refuse full screen, so a pair then shows what is. */
const changes = (name: keyof typeof buttons, steps: Steps): Steps => [
  label(name),
  steps,
  saveSettings(),
  idle(),
];

const confirmationIs = (
  name: keyof typeof buttons,
  question: PictureName,
  event: "Back to Title" | "Reset Global Data",
): Steps => [
  label(name),
  saveSettings(),
  callEvent("Confirm", question, eventUids[event], numberOf(globalNumber("Confirmation Result"))),
  idle(),
];

export const settingsMenu: GameScreen = {
  name: "Settings Menu",
  order: 4,
  steps: [
    freeze(),
    showPanel,
    coverTitleButton,
    showSliders,
    readDisplay,
    readSkipping,
    readSetting("allowChoiceSkip", skipChoices),
    readSetting("skipVoiceOnAction", stopVoices),
    readSliders,
    // The lit options are part of the picture that fades in.
    waitFrames(1),
    reveal({ plain: false }),
    idle(),
    changes("display_window", [writeSwitchSetting("fullScreen", false), readDisplay]),
    changes("display_fullscreen", [writeSwitchSetting("fullScreen", true), readDisplay]),
    changes("skipmsg_all_msg", [writeSwitchSetting("allowSkipUnreadMessages", true), readSkipping]),
    changes("skipmsg_seen_msg", [writeSwitchSetting("allowSkipUnreadMessages", false), readSkipping]),
    changes("skip_choices", [writeSwitchSetting("allowChoiceSkip", skipChoices)]),
    changes("skip_voices", [writeSwitchSetting("skipVoiceOnAction", stopVoices)]),
    followSliders,
    confirmationIs("title", "Prompt_Quit", "Back to Title"),
    confirmationIs("reset_global", "Prompt_Reset", "Reset Global Data"),
    label("back"),
    saveSettings(),
    setSwitch(globalSwitch("In Settings Menu"), false),
    returnToPreviousScene(),
    idle(),
  ],
};
