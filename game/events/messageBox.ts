/*
 * Builds and removes the message box: a picture with six buttons, the speaker's name and an area
 * for the messages. While the box is shown, messages go to the area; hiding it sends them back to
 * the screen. The buttons run common events, and "Update UI" fills in the name through the
 * exported constants.
 */
import type { CommonEvent } from "../builders/commonEvent";
import { waitFrames } from "../builders/flow";
import { eraseImageMap, eventButton, showImageMap } from "../builders/imageMaps";
import {
  createMessageArea,
  eraseMessageArea,
  usePaperTextStyle,
  writeMessagesToArea,
  writeMessagesToScreen,
} from "../builders/messages";
import { colour, localizable, quadraticInOut, quadraticOut, slideFromBelow } from "../builders/primitives";
import { removeText, setTextStyle, showText, slideTextOut, tintText } from "../builders/texts";
import { messageBox } from "../geometry";
import { globalSwitch } from "../names/variables";

const boxPicture = 99;
/**
 * Number of the name's text. "Update UI" changes the content of the same text, so both must use
 * this constant.
 */
export const nameText = 0;
const messageArea = 0;
const { buttons } = messageBox;

/** Text code for the variable "Current Character", which contains the speaker's name. */
export const speakerNameCode = "{GT:com.halvane.qzr.default.2}";

/**
 * The box slides in first, and the name and the message area follow after 30 frames. The name's
 * `zOrder` of 2000 keeps it above the box at 1000. The "skip" and "auto" buttons toggle their
 * global switch, which their events then write to the game's data.
 */
export const showMessageBox: CommonEvent = {
  name: "Show Message Box",
  order: 2,
  freshVariables: true,
  steps: [
    // Remove the old name first. Otherwise, it would be visible without a box while the new box slides in.
    removeText(nameText),
    showImageMap(boxPicture, {
      pictures: { ground: "msgbox_ground", hover: "msgbox_hover", selected: "msgbox_selected" },
      at: "bottom",
      zOrder: 1000,
      entrance: { animation: slideFromBelow, easing: quadraticOut },
      buttons: [
        eventButton(buttons.log, "Toggle Log"),
        eventButton(buttons.save, "Open Save Menu"),
        eventButton(buttons.load, "Open Load Menu"),
        eventButton(buttons.settings, "Open Settings Menu"),
        eventButton(buttons.skip, "Toggle Skip", { toggles: globalSwitch("Game Skip") }),
        eventButton(buttons.auto, "Toggle Auto Message", { toggles: globalSwitch("Auto Message") }),
      ],
    }),
    waitFrames(30),
    setTextStyle(nameText, {
      font: "Tallys",
      size: 42,
      outline: 0,
      shadow: 0,
      shadowColor: colour(0, 0, 0, 7),
    }),
    tintText(nameText, colour(59, 59, 59)),
    showText(nameText, localizable(speakerNameCode, "E2DCDE5F5B4D75446B7B3BB290553CF85F01"), {
      at: messageBox.name,
      zOrder: 2000,
      atOnce: true,
    }),
    createMessageArea(messageArea, messageBox.message),
    writeMessagesToArea(messageArea),
    usePaperTextStyle,
  ],
};

/**
 * Undoes the steps of "Show Message Box". Messages must return to the screen, because their area
 * no longer exists afterwards.
 */
export const hideMessageBox: CommonEvent = {
  name: "Hide Message Box",
  order: 1,
  steps: [
    eraseImageMap(boxPicture, quadraticInOut),
    slideTextOut(nameText),
    eraseMessageArea(messageArea),
    writeMessagesToScreen(),
  ],
};
