import type { Steps } from "../builders/command";
import { type CommonEvent, numberParameter } from "../builders/commonEvent";
import { callEvent, ifNumber } from "../builders/flow";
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
 * Number of a slot, counted over all pages from 1: pages and the slots on a page count from 1 as well. The page is the
 * event's own copy, which then counts from 0.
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

/** Shows a saved game's thumbnail in a picture, or nothing when the slot is empty. */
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

/** Writes the game as it was when the save menu was opened. */
export const saveGameEvent: CommonEvent = {
  name: "Save Game",
  order: 1,
  parameters: pageAndSlotParameters,
  steps: [computeSlotNumber(slot, page, slotOnPage), saveGame(slot, slotPages.thumbnailSize)],
};

const answer = globalNumber("Confirmation Result");

/**
 * Asks first. An empty slot loads nothing. The game is on from here, not only when its saved switches are there: the line
 * may take long to bring its scene, and the settings are the way out.
 */
export const loadGameEvent: CommonEvent = {
  name: "Load Game",
  order: 2,
  parameters: pageAndSlotParameters,
  steps: [
    callEvent("Confirm", "Prompt_Confirm_SaveLoad", "", oneBasedIndex(answer)),
    ifNumber(answer, "=", 1, [
      computeSlotNumber(slot, page, slotOnPage),
      setSwitch(globalSwitch("In Game"), true),
      loadGame(slot),
    ]),
  ],
};

/** Lights the tab of the caller's page: its number 1 holds the page, its switches 0 to 4 the tabs. */
export const updatePages: CommonEvent = {
  name: "Update Pages",
  order: 1,
  runs: "pasted",
  steps: [
    ...Array.from({ length: slotPages.pageCount }, (_, tab) => setSwitch(localSwitch(tab), false)),
    turnOnLocalSwitchAt(page),
  ],
};
