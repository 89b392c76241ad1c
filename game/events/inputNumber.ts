import type { Steps } from "../builders/command";
import { type CommonEvent, takesNumber } from "../builders/commonEvent";
import { idle, ifNumber, label, leaveLoop, loop } from "../builders/flow";
import { eraseImageMap, jumpButton, showImageMap } from "../builders/imageMaps";
import { fromBelow, quarticInOut, quarticOut, white } from "../builders/look";
import { refreshText, showText, slideTextOut, styleText } from "../builders/texts";
import {
  add,
  addNumber,
  clearList,
  joinList,
  multiply,
  pick,
  setNumber,
  setText,
  showsLocal,
  subtract,
} from "../builders/values";
import { numberPad } from "../geometry";
import { globalNumber, localList, localNumber, localText } from "../names/variables";

/** Of the last digit, once counting has begun: places count from 0. */
const lastPlace = localNumber(0, "Number Of Digits");
const place = localNumber(1, "Current Digit");
const result = localNumber(3, "Result");
const value = localNumber(4, "Value");
const pressedDigit = localNumber(6, "Digit Value");
const worth = localNumber(14, "Multiplicator");
const digits = localList(0, "Numbers");
const display = localText(0, "Number Display");

const pad = 101;
const displayText = 300;
const slidesIn = { animation: fromBelow, easing: quarticOut };

/** From the last digit to the first, each worth ten times as much as the one behind it. */
const readNumber: Steps = [
  subtract(place, 1),
  pick(digits, place, "number", result),
  setNumber(worth, 10),
  loop([
    subtract(place, 1),
    pick(digits, place, "number", value),
    multiply(value, worth),
    add(result, value),
    multiply(worth, 10),
    ifNumber(place, "≤", 0, [leaveLoop()]),
  ]),
];

/** Lets the player type a number; it is then in the shared number "Input Number Result". */
export const inputNumber: CommonEvent = {
  name: "Input Number",
  order: 1,
  parameters: [takesNumber("Digits", lastPlace)],
  steps: [
    clearList(digits),
    setNumber(place, 0),
    subtract(lastPlace, 1),
    setText(display, "0"),
    setNumber(result, 0),
    setNumber(value, 0),
    showImageMap(pad, {
      looks: { ground: "NE-IDLE-STF", hover: "NE-ACTIVE-STF" },
      at: numberPad.picture,
      appears: slidesIn,
      buttons: [
        ...numberPad.digits.map((area, value) =>
          jumpButton(area, "process_digit", { stores: { value, in: pressedDigit } }),
        ),
        jumpButton(numberPad.clear, "delete"),
        jumpButton(numberPad.confirm, "end"),
      ],
    }),
    styleText(displayText, { font: "Rubik-Regular", size: 60, color: white, shadow: 1 }),
    showText(displayText, showsLocal(display), {
      at: numberPad.display,
      anchor: "topRight",
      appears: slidesIn,
    }),
    idle(),
    label("process_digit"),
    ifNumber(place, "≤", lastPlace, [
      addNumber(digits, pressedDigit),
      add(place, 1),
      joinList(digits, display),
      refreshText(displayText),
    ]),
    idle(),
    label("delete"),
    clearList(digits),
    setText(display, "0"),
    setNumber(place, 0),
    refreshText(displayText),
    idle(),
    label("end"),
    eraseImageMap(pad, quarticInOut),
    slideTextOut(displayText, { easing: quarticInOut, wait: true }),
    readNumber,
    setNumber(globalNumber("Input Number Result"), result),
  ],
};
