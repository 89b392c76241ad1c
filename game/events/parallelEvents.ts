import type { CommonEvent } from "../builders/commonEvent";
import { callEvent, ifSwitch, ifText } from "../builders/flow";
import { readSetting, runEngineOperation, waitForTap } from "../builders/system";
import { setTextContent } from "../builders/texts";
import { setText } from "../builders/values";
import { globalSwitch, globalText, localText } from "../names/variables";
import { nameText, speakerNameCode } from "./messageBox";
import { openSettings } from "./messageBoxButtons";

const speaker = globalText("Current Character");
/** Holds the code and never a name, so that the name is written in every frame: a new box shows the code again. */
const lastName = localText(0, "Character Name");

/** Keeps the name plate, the two lit buttons of the message box and the switch of the log true, every frame. */
export const updateUi: CommonEvent = {
  name: "Update UI",
  order: 7,
  runs: "beside every scene",
  steps: [
    runEngineOperation("storeCurrentCharacterName"),
    ifText(speaker, "≠", lastName, [
      // Between two messages nobody speaks: the last name stays.
      ifText(speaker, "≠", "", [setTextContent(nameText, speaker), setText(lastName, speakerNameCode)]),
    ]),
    readSetting("skipMode", globalSwitch("Game Skip")),
    readSetting("autoMessage", globalSwitch("Auto Message")),
    // The log may have gone with its scene.
    runEngineOperation("storeLogOpened"),
  ],
};

const isLogOpen = globalSwitch("Backlog Opened");

/** A tap anywhere closes the log of past messages. Whoever pulls the log does not tap. */
export const updateLog: CommonEvent = {
  name: "Update Log",
  order: 6,
  runs: "beside every scene",
  onlyWhile: isLogOpen,
  steps: [waitForTap("left"), ifSwitch(isLogOpen, true, [callEvent("Toggle Log")])],
};

/** The right mouse button, or a tap with two fingers, opens the settings; also where there is no box. */
export const openSettingsByRightClick: CommonEvent = {
  name: "Open Settings Menu (Right Click)",
  order: 3,
  runs: "beside every scene",
  onlyWhile: globalSwitch("In Game"),
  steps: [
    waitForTap("right"),
    // The game may have been left meanwhile.
    ifSwitch(globalSwitch("In Game"), true, [
      ifSwitch(isLogOpen, false, [ifSwitch(globalSwitch("In Settings Menu"), false, openSettings)]),
    ]),
  ],
};
