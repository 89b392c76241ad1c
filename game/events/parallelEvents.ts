import type { CommonEvent } from "../builders/commonEvent";
import { callEvent, ifSwitch, ifText } from "../builders/flow";
import { autoMessage, readGameData, runEngineOperation, session, waitForTap } from "../builders/system";
import { setTextContent } from "../builders/texts";
import { setText } from "../builders/values";
import { globalSwitch, globalText, localText } from "../names/variables";
import { nameText, speakerNameCode } from "./messageBox";
import { openSettings } from "./messageBoxButtons";

const speaker = globalText("Current Character");
/**
 * Variable for the text code `speakerNameCode`, which never equals the speaker's name. Therefore, `updateUi` updates
 * the name plate in every frame, also in a new message box.
 */
const lastName = localText(0, "Character Name");

/** Updates the name plate, the "skip" and "auto" buttons and the switch of the message log in every frame. */
export const updateUi: CommonEvent = {
  name: "Update UI",
  order: 7,
  runs: "parallel",
  steps: [
    runEngineOperation("storeCurrentCharacterName"),
    ifText(speaker, "≠", lastName, [
      // The speaker is empty between two messages. The name plate then keeps the last name.
      ifText(speaker, "≠", "", [setTextContent(nameText, speaker), setText(lastName, speakerNameCode)]),
    ]),
    readGameData(session.skipMode, globalSwitch("Game Skip")),
    readGameData(autoMessage.enabled, globalSwitch("Auto Message")),
    // A scene change closes the log but leaves the switch "Backlog Opened" on. This operation corrects the switch.
    runEngineOperation("storeLogOpened"),
  ],
};

const isLogOpen = globalSwitch("Backlog Opened");

/** Closes the log of past messages after a tap anywhere. A drag only scrolls it. */
export const updateLog: CommonEvent = {
  name: "Update Log",
  order: 6,
  runs: "parallel",
  onlyWhile: isLogOpen,
  steps: [waitForTap("left"), ifSwitch(isLogOpen, true, [callEvent("Toggle Log")])],
};

/** Opens the settings after a right click or a tap with two fingers, also while the message box is hidden. */
export const openSettingsByRightClick: CommonEvent = {
  name: "Open Settings Menu (Right Click)",
  order: 3,
  runs: "parallel",
  onlyWhile: globalSwitch("In Game"),
  steps: [
    waitForTap("right"),
    // The player may have returned to the title while this event waited.
    ifSwitch(globalSwitch("In Game"), true, [
      ifSwitch(isLogOpen, false, [ifSwitch(globalSwitch("In Settings Menu"), false, openSettings)]),
    ]),
  ],
};
