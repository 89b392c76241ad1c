import { type CommonEvent, numberParameter } from "../builders/commonEvent";
import { cropPicture } from "../builders/pictures";
import { resetGlobalData } from "../builders/system";
import { divide, multiply, setGlobalNumberAt, setNumber } from "../builders/values";
import { settingsMenu } from "../geometry";
import { localNumber } from "../names/variables";

const percent = localNumber(0, "Value");
const fill = localNumber(1, "Picture ID");
const highest = localNumber(2, "Max. Value");
const valueIn = localNumber(3, "Store in");
const result = localNumber(4);
const { width, height } = settingsMenu.sliders.textSpeed.track;

/** Draws a slider's fill and stores what the slider stands for: 0 to the highest value, rounded down. */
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

/** Forgets which messages were read and which pictures are unlocked; saved games stay. */
export const resetGlobalDataEvent: CommonEvent = {
  name: "Reset Global Data",
  order: 0,
  steps: [resetGlobalData()],
};
