import { numberPad } from "../geometry";
import { globalNumber, localList, localNumber, localText } from "../names/variables";
import { type CommonEvent, takesNumber } from "../words/commonEvent";
import { idle, ifNumber, label } from "../words/flow";
import { eraseImageMap, jumpButton, showImageMap } from "../words/imageMaps";
import { fromBelow, quarticInOut, quarticOut, white } from "../words/look";
import { refreshText, showText, slideTextOut, styleText } from "../words/texts";
import {
  add,
  addNumber,
  clearList,
  joinList,
  multiply,
  setNumber,
  setText,
  showsLocal,
} from "../words/values";

const mostDigits = localNumber(0, "Number Of Digits");
const digitCount = localNumber(1, "Current Digit");
const typedNumber = localNumber(3, "Result");
const pressedDigit = localNumber(6, "Digit Value");
const digits = localList(0, "Numbers");
const display = localText(0, "Number Display");

const pad = 101;
const displayText = 300;
const slidesIn = { animation: fromBelow, easing: quarticOut };

const startOver = [
  clearList(digits),
  setNumber(digitCount, 0),
  setNumber(typedNumber, 0),
  setText(display, "0"),
];

/** Lets the player type a number; it is then in the shared number "Input Number Result". */
export const inputNumber: CommonEvent = {
  name: "Input Number",
  order: 1,
  parameters: [takesNumber("Digits", mostDigits)],
  steps: [
    startOver,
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
    ifNumber(digitCount, "<", mostDigits, [
      add(digitCount, 1),
      addNumber(digits, pressedDigit),
      joinList(digits, display),
      refreshText(displayText),
      multiply(typedNumber, 10),
      add(typedNumber, pressedDigit),
    ]),
    idle(),
    label("delete"),
    startOver,
    refreshText(displayText),
    idle(),
    label("end"),
    eraseImageMap(pad, quarticInOut),
    slideTextOut(displayText, { easing: quarticInOut, wait: true }),
    setNumber(globalNumber("Input Number Result"), typedNumber),
  ],
};
