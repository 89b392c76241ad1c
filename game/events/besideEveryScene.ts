import { globalSwitch, globalText, localNumber } from "../names/variables";
import type { CommonEvent } from "../words/commonEvent";
import { callEvent, ifNumber, ifSwitch, ifText, leaveLoop, loop, waitFrames } from "../words/flow";
import { engineJob, readMouseButton, readSetting } from "../words/system";
import { setTextObject } from "../words/texts";
import { nameText } from "./messageBox";
import { openSettings } from "./messageBoxButtons";

const held = 1;
const released = 2;
const speaker = globalText("Current Character");

/** Keeps the name plate and the two lit buttons of the message box true, every frame. */
export const updateUi: CommonEvent = {
  name: "Update UI",
  order: 7,
  runs: "beside every scene",
  steps: [
    engineJob("storeCurrentCharacterName"),
    // Between two messages nobody speaks: the last name stays.
    ifText(speaker, "≠", "", [setTextObject(nameText, speaker)]),
    readSetting("skipMode", globalSwitch("Game Skip")),
    readSetting("autoMessage", globalSwitch("Auto Message")),
  ],
};

const leftButton = localNumber(0, "Left Button");

/** A tap anywhere closes the log of past messages; a finger may pull it. The tap that opened it is still going on. */
export const updateLog: CommonEvent = {
  name: "Update Log",
  order: 6,
  runs: "beside every scene",
  onlyWhile: globalSwitch("Backlog Opened"),
  steps: [
    waitFrames(1),
    loop([
      readMouseButton("left", leftButton),
      ifNumber(leftButton, "=", released, [callEvent("Toggle Log")]),
      ifSwitch(globalSwitch("Backlog Opened"), false, [leaveLoop()]),
      waitFrames(1),
    ]),
  ],
};

const rightButton = localNumber(0, "Right Button");

/** The right mouse button, or a tap with two fingers, opens the settings; also where there is no box. */
export const openSettingsByRightClick: CommonEvent = {
  name: "Open Settings Menu (Right Click)",
  order: 3,
  runs: "beside every scene",
  onlyWhile: globalSwitch("In Game"),
  steps: [
    ifSwitch(globalSwitch("Backlog Opened"), false, [
      ifSwitch(globalSwitch("In Settings Menu"), false, [
        readMouseButton("right", rightButton),
        ifNumber(rightButton, "=", held, openSettings),
      ]),
    ]),
  ],
};
