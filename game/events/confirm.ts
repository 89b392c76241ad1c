import { type CommonEvent, numberParameter, textParameter } from "../builders/commonEvent";
import {
  callEventFromVariable,
  delayBeforeButtons,
  endEvent,
  jump,
  label,
  waitForButton,
} from "../builders/flow";
import { addPictureButton, blockTaps, eraseHotspot } from "../builders/hotspots";
import { erasePicture, showPicture, showQuad } from "../builders/pictures";
import { colour, fade } from "../builders/primitives";
import { changeScene } from "../builders/scenes";
import { clearList, setGlobalNumberAt, setSwitch } from "../builders/values";
import { confirmDialog, screenSize } from "../geometry";
import { globalList, globalSwitch, localNumber, localText } from "../names/variables";

const question = localText(0, "Message");
const action = localText(1, "Action");
const answerIn = localNumber(1, "Store Result in");

const [cover, prompt, yes, no] = [10, 11, 12, 13] as const;
const [everywhere, yesButton, noButton] = [9, 10, 11] as const;
/** Z-index above the menus and the messages of the story. */
const topZOrder = 20000;
const wholeScreen = { x: 0, y: 0, ...screenSize };

/**
 * Asks a question in a dialog. "Yes" stores 1 and runs the common event `action`, "No" stores 0. Ends after the dialog
 * has faded out.
 */
export const confirm: CommonEvent = {
  name: "Confirm",
  order: 2,
  parameters: [
    textParameter("Message Image", question, "Graphics/Pictures"),
    textParameter("Action", action),
    numberParameter("Store in", answerIn),
  ],
  steps: [
    showQuad(cover, wholeScreen, colour(156, 87, 0, 160), topZOrder),
    blockTaps(everywhere, cover),
    showPicture(prompt, question, { at: "centre", zOrder: topZOrder }),
    showPicture(yes, "Prompt_Yes_Idle", { at: confirmDialog.yes, zOrder: topZOrder }),
    showPicture(no, "Prompt_No_Idle", { at: confirmDialog.no, zOrder: topZOrder }),
    delayBeforeButtons,
    addPictureButton(yesButton, yes, { hover: "Prompt_Yes_Hover", label: "yes" }),
    addPictureButton(noButton, no, { hover: "Prompt_No_Hover", label: "no" }),
    waitForButton(),
    label("yes"),
    setGlobalNumberAt(answerIn, 1),
    callEventFromVariable(action, globalList("Choices")),
    jump("erase"),
    label("no"),
    setGlobalNumberAt(answerIn, 0),
    label("erase"),
    eraseHotspot(yesButton),
    eraseHotspot(noButton),
    [cover, prompt, yes].map((picture) => erasePicture(picture, { animation: fade })),
    erasePicture(no, { animation: fade, wait: true }),
    // This hotspot blocks taps on the covered objects. Erase it last, after the dialog has faded out.
    eraseHotspot(everywhere),
    endEvent("Confirm"),
  ],
};

/** Ends the current game and opens the title screen. */
export const backToTitle: CommonEvent = {
  name: "Back to Title",
  order: 1,
  steps: [
    clearList(globalList("Choices")),
    clearList(globalList("Choice Actions")),
    setSwitch(globalSwitch("In Game"), false),
    setSwitch(globalSwitch("In Settings Menu"), false),
    changeScene("Title Screen"),
  ],
};
