import type { Steps } from "../builders/command";
import { type CommonEvent, numberParameter } from "../builders/commonEvent";
import { callEvent, ifNumber, waitFrames } from "../builders/flow";
import { loadGame, operationVariables, runEngineOperation, saveGame } from "../builders/system";
import { add, multiply, setNumber, setSwitch, subtract, turnOnLocalSwitchAt } from "../builders/values";
import { slotPages } from "../geometry";
import {
  globalNumber,
  globalSwitch,
  localNumber,
  localSwitch,
  oneBasedIndex,
  type Variable,
} from "../names/variables";

/**
 * Sets `slot` to the slot's number across all pages, computed from `page` and `slotOnPage`. All numbers start at 1.
 * Subtracts 1 from `page`, which counts from 0 afterwards, so pass a copy.
 */
export const computeSlotNumber = (
  slot: Variable<"number">,
  page: Variable<"number">,
  slotOnPage: Variable<"number">,
): Steps => [
  setNumber(slot, slotPages.slotsPerPage),
  subtract(page, 1),
  multiply(slot, page),
  add(slot, slotOnPage),
];

const shown = operationVariables.showSaveSlotImage;

/** Loads the thumbnail of a saved game into a picture. The picture is empty if the slot is empty. */
export const showSaveGameImage: CommonEvent = {
  name: "Show Save Game Image",
  order: 4,
  freshVariables: true,
  parameters: [
    numberParameter("Picture ID", shown.picture),
    numberParameter("Save Slot", localNumber(1, "Slot Area")),
    numberParameter("Page", localNumber(2, "Page")),
  ],
  steps: [
    computeSlotNumber(shown.slot, localNumber(2), localNumber(1)),
    runEngineOperation("showSaveSlotImage"),
  ],
};

const slot = localNumber(0, "Slot");
const page = localNumber(1, "Page");
const slotOnPage = localNumber(2, "Slot");
const pageAndSlotParameters = [numberParameter("Page", page), numberParameter("Slot", slotOnPage)];

/** Saves the state that the game had when the save menu was opened. */
export const saveGameEvent: CommonEvent = {
  name: "Save Game",
  order: 1,
  parameters: pageAndSlotParameters,
  steps: [computeSlotNumber(slot, page, slotOnPage), saveGame(slot, slotPages.thumbnailSize)],
};

const answer = globalNumber("Confirmation Result");
const inGame = globalSwitch("In Game");
const wasInGame = localSwitch(0);

/**
 * Asks for confirmation, then loads a saved game. First turns on the switch "In Game", which enables the settings and
 * their button "back to title" while the game loads.
 */
export const loadGameEvent: CommonEvent = {
  name: "Load Game",
  order: 2,
  parameters: pageAndSlotParameters,
  steps: [
    callEvent("Confirm", "Prompt_Confirm_SaveLoad", "", oneBasedIndex(answer)),
    ifNumber(answer, "=", 1, [
      computeSlotNumber(slot, page, slotOnPage),
      setSwitch(wasInGame, inGame),
      setSwitch(inGame, true),
      loadGame(slot),
      // The following steps only run if the game cannot be loaded. Otherwise, the menu has ended after one frame.
      waitFrames(1),
      setSwitch(inGame, wasInGame),
    ]),
  ],
};

/**
 * Highlights the tab of the open page. Uses the calling menu's local variables: number variable 1 contains the page,
 * switches 0 to 4 highlight the tabs.
 */
export const updatePages: CommonEvent = {
  name: "Update Pages",
  order: 1,
  runs: "inline",
  steps: [
    ...Array.from({ length: slotPages.pageCount }, (_, tab) => setSwitch(localSwitch(tab), false)),
    turnOnLocalSwitchAt(page),
  ],
};
