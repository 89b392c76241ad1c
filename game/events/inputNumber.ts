/*
 * Shows a number pad and turns the pressed keys into a number. After each wait, the pressed button
 * jumps to "process_digit", "delete" or "end". The first two sections end with another wait, which
 * keeps control from running on into the next label. Digits collect in a list while `digitIndex`
 * counts them, and the number is computed once, after "end".
 */
import type { Steps } from "../builders/command";
import { type CommonEvent, numberParameter } from "../builders/commonEvent";
import { ifNumber, label, leaveLoop, loop, waitForButton } from "../builders/flow";
import { eraseImageMap, jumpButton, showImageMap } from "../builders/imageMaps";
import { quarticInOut, quarticOut, slideFromBelow, white } from "../builders/primitives";
import { refreshText, setTextStyle, showText, slideTextOut } from "../builders/texts";
import {
  add,
  addNumberToList,
  clearList,
  joinList,
  localTextCode,
  multiply,
  setNumber,
  setText,
  storeListItem,
  subtract,
} from "../builders/values";
import { numberPad } from "../geometry";
import { globalNumber, localList, localNumber, localText } from "../names/variables";

/** Highest allowed index in `digits`. Initially the allowed number of digits, from which `inputNumber` subtracts 1. */
const lastIndex = localNumber(0, "Number Of Digits");
/**
 * Number of digits entered so far, which is also the index of the next one. With 3 allowed digits,
 * `lastIndex` is 2, so presses at 0, 1 and 2 count and a fourth is ignored. `computeResult` then
 * counts it down.
 */
const digitIndex = localNumber(1, "Current Digit");
/**
 * Starts as the last digit and grows by one place per pass. For 4, 0, 7: 7, then 7 + 0 × 10 = 7,
 * then 7 + 4 × 100 = 407.
 */
const result = localNumber(3, "Result");
const value = localNumber(4, "Value");
/**
 * Set by the pressed button to the key's index in `numberPad.digits`, so the order of that array
 * decides which digit a key enters.
 */
const pressedDigit = localNumber(6, "Digit Value");
/**
 * Starts at 10, because the last digit is stored in `result` without a factor, and grows tenfold
 * per pass.
 */
const placeValue = localNumber(14, "Multiplicator");
const digits = localList(0, "Numbers");
/**
 * Text behind the visible number. Joining the list replaces the initial "0", so it never becomes a
 * leading digit. The text on screen needs `refreshText` after a change.
 */
const display = localText(0, "Number Display");

const pad = 101;
const displayText = 300;
const slidesIn = { animation: slideFromBelow, easing: quarticOut };

/** Computes `result` from the entered digits, beginning with the last digit. */
const computeResult: Steps = [
  subtract(digitIndex, 1),
  storeListItem(digits, digitIndex, "number", result),
  setNumber(placeValue, 10),
  loop([
    subtract(digitIndex, 1),
    storeListItem(digits, digitIndex, "number", value),
    multiply(value, placeValue),
    add(result, value),
    multiply(placeValue, 10),
    ifNumber(digitIndex, "≤", 0, [leaveLoop()]),
  ]),
];

/** Lets the player enter a number and stores it in the global variable "Input Number Result". */
export const inputNumber: CommonEvent = {
  name: "Input Number",
  order: 1,
  parameters: [numberParameter("Digits", lastIndex)],
  steps: [
    clearList(digits),
    setNumber(digitIndex, 0),
    subtract(lastIndex, 1),
    setText(display, "0"),
    setNumber(result, 0),
    setNumber(value, 0),
    showImageMap(pad, {
      pictures: { ground: "NE-IDLE-STF", hover: "NE-ACTIVE-STF" },
      at: numberPad.picture,
      positionType: 2,
      entrance: slidesIn,
      buttons: [
        ...numberPad.digits.map((area, value) =>
          jumpButton(area, "process_digit", { stores: { value, in: pressedDigit } }),
        ),
        jumpButton(numberPad.clear, "delete"),
        jumpButton(numberPad.confirm, "end"),
      ],
    }),
    setTextStyle(displayText, { font: "Rubik-Regular", size: 60, color: white, shadow: 1 }),
    showText(displayText, localTextCode(display), {
      at: numberPad.display,
      anchor: "topRight",
      entrance: slidesIn,
    }),
    waitForButton(),
    label("process_digit"),
    ifNumber(digitIndex, "≤", lastIndex, [
      addNumberToList(digits, pressedDigit),
      add(digitIndex, 1),
      joinList(digits, display),
      refreshText(displayText),
    ]),
    waitForButton(),
    label("delete"),
    clearList(digits),
    setText(display, "0"),
    setNumber(digitIndex, 0),
    refreshText(displayText),
    waitForButton(),
    label("end"),
    eraseImageMap(pad, quarticInOut),
    slideTextOut(displayText, { easing: quarticInOut, wait: true }),
    computeResult,
    setNumber(globalNumber("Input Number Result"), result),
  ],
};
