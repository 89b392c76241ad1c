/*
 * Converts a slider's position into the width of its fill and into a setting's value, and resets
 * the global data. Both results of the slider come from the same percentage.
 */
import { type CommonEvent, numberParameter } from "../builders/commonEvent";
import { cropPicture } from "../builders/pictures";
import { resetGlobalData } from "../builders/system";
import { divide, multiply, setGlobalNumberAt, setNumber } from "../builders/values";
import { settingsMenu } from "../geometry";
import { localNumber } from "../names/variables";

/**
 * Position in percent. For 25 with a `highest` of 80, the fill is 25 × 280 / 100 = 70 pixels wide
 * and the value is 25 × 80 / 100 = 20.
 */
const percent = localNumber(0, "Value");
const fill = localNumber(1, "Picture ID");
const highest = localNumber(2, "Max. Value");
const valueIn = localNumber(3, "Store in");
/**
 * Holds the fill's width first, then the value. Multiplying before dividing matters, because a
 * percentage below 100 divided first would round down to 0.
 */
const result = localNumber(4);
/**
 * Taken from one slider but used for all, which works because all five tracks measure 280 × 16
 * pixels.
 */
const { width, height } = settingsMenu.sliders.textSpeed.track;

/** Updates a slider's fill and stores the slider's value: 0 to `highest`, rounded down. */
export const updateSlider: CommonEvent = {
  name: "Update Slider",
  order: 2,
  parameters: [
    numberParameter("Value", percent),
    numberParameter("Picture ID", fill),
    numberParameter("Max. Value", highest),
    numberParameter("Store in", valueIn),
  ],
  steps: [
    setNumber(result, percent),
    multiply(result, width),
    divide(result, 100),
    cropPicture(fill, result, height),
    setNumber(result, percent),
    multiply(result, highest),
    divide(result, 100),
    setGlobalNumberAt(valueIn, result),
  ],
};

/** Clears the lists of read messages and unlocked pictures. Saved games stay. */
export const resetGlobalDataEvent: CommonEvent = {
  name: "Reset Global Data",
  order: 0,
  steps: [resetGlobalData()],
};
