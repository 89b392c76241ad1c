import type { Steps } from "../builders/command";
import type { CommonEvent } from "../builders/commonEvent";
import { endEvent, ifSwitch } from "../builders/flow";
import { setLogVisible } from "../builders/messages";
import { changeScene } from "../builders/scenes";
import { autoMessage, prepareSaveGame, session, writeGameData } from "../builders/system";
import { setSwitch } from "../builders/values";
import { globalSwitch } from "../names/variables";

const isLogOpen = globalSwitch("Backlog Opened");

export const toggleLog: CommonEvent = {
  name: "Toggle Log",
  order: 8,
  steps: [
    ifSwitch(
      isLogOpen,
      true,
      [setLogVisible(false), setSwitch(isLogOpen, false)],
      // After a scene change, the event "Update Log" may still wait for a tap. End the event, so that it does not close
      // the new log.
      [endEvent("Update Log"), setLogVisible(true), setSwitch(isLogOpen, true)],
    ),
  ],
};

// Applies the switch "Game Skip", which the button in the message box has toggled.
export const toggleSkip: CommonEvent = {
  name: "Toggle Skip",
  order: 2,
  steps: [writeGameData(session.skipMode, globalSwitch("Game Skip"))],
};

export const toggleAutoMessage: CommonEvent = {
  name: "Toggle Auto Message",
  order: 9,
  steps: [writeGameData(autoMessage.enabled, globalSwitch("Auto Message"))],
};

export const openSaveMenu: CommonEvent = {
  name: "Open Save Menu",
  order: 5,
  steps: [prepareSaveGame(), changeScene("Save Menu", { keepScene: true })],
};

export const openLoadMenu: CommonEvent = {
  name: "Open Load Menu",
  order: 11,
  steps: [changeScene("Load Menu", { keepScene: true })],
};

/**
 * Opens the settings menu. The switch "In Game" enables the menu's button "back to title". The switch "In Settings
 * Menu" prevents a right click from opening the menu again.
 */
export const openSettings: Steps = [
  setSwitch(globalSwitch("In Game"), true),
  setSwitch(globalSwitch("In Settings Menu"), true),
  changeScene("Settings Menu", { keepScene: true }),
];

export const openSettingsMenu: CommonEvent = {
  name: "Open Settings Menu",
  order: 4,
  steps: openSettings,
};
