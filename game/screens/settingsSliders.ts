import type { Command, Steps } from "../builders/command";
import { callEvent, label, waitForButton } from "../builders/flow";
import { addSlider } from "../builders/hotspots";
import { showPicture } from "../builders/pictures";
import { readSetting, writeMessageSpeed, writeNumberSetting } from "../builders/system";
import { add, divide, multiply, setNumber } from "../builders/values";
import { settingsMenu as geometry, type Point, type Rect } from "../geometry";
import { globalNumber, localNumber, oneBasedIndex, sliderValue, type Variable } from "../names/variables";

interface Slider {
  readonly positions: { readonly knob: Rect; readonly track: Rect; readonly fill: Point };
  readonly labelOnDrag: string;
  /** Position of the slider, from 0 to 100. */
  readonly percent: Variable<"number">;
  /** Highest value of the setting. The lowest is 0. */
  readonly highest: 4 | 100;
  readonly readInto: (percent: Variable<"number">) => Command;
  readonly writeFrom: (value: Variable<"number">) => Command;
  /** Global variable that receives the new value of the setting while the player drags the slider. */
  readonly valueIn: Variable<"number">;
}

const { sliders: positions, fillPicture } = geometry;

const sliders: readonly Slider[] = [
  {
    positions: positions.textSpeed,
    labelOnDrag: "On Drag - Text Speed",
    percent: localNumber(0, "Text Speed X"),
    highest: 4,
    readInto: (percent) => readSetting("messageSpeed", percent),
    writeFrom: writeMessageSpeed,
    valueIn: globalNumber("Confirmation Result"),
  },
  {
    positions: positions.autoMessageTime,
    labelOnDrag: "On Drag - Auto Speed",
    percent: localNumber(2, "Auto Message X"),
    highest: 4,
    readInto: (percent) => readSetting("autoMessageTime", percent),
    writeFrom: (value) => writeNumberSetting("autoMessageTime", value),
    valueIn: sliderValue,
  },
  ...(
    [
      ["musicVolume", "On Drag - BGM", localNumber(3, "BGM Volume X")],
      ["soundVolume", "On Drag - SFX", localNumber(4, "SE Volume X")],
      ["voiceVolume", "On Drag - Voice", localNumber(5, "Voice Volume X")],
    ] as const
  ).map(
    ([setting, labelOnDrag, percent]): Slider => ({
      positions: positions[setting],
      labelOnDrag,
      percent,
      highest: 100,
      readInto: (percent) => readSetting(setting, percent),
      writeFrom: (value) => writeNumberSetting(setting, value),
      valueIn: sliderValue,
    }),
  ),
];

/**
 * Adds two objects to each painted track: an invisible knob that the player drags, and a picture that fills the track.
 */
export const showSliders: Steps = sliders.map(({ positions, percent, labelOnDrag }, number) => [
  addSlider(number, positions, percent, labelOnDrag),
  showPicture(number, "slider_hover", { at: positions.fill, size: fillPicture, zOrder: 2000, atOnce: true }),
]);

const knobX = localNumber(6, "Knob X");
const knobSize = 28;

/** Shows the picture of a slider's knob at the slider's position. */
const showKnob = ({ percent, positions: { knob, track } }: Slider, number: number): Steps => [
  setNumber(knobX, percent),
  multiply(knobX, track.width - knob.width),
  divide(knobX, 100),
  add(knobX, track.x + (knob.width - knobSize) / 2),
  showPicture(sliders.length + number, "slider_knob", {
    at: { x: knobX, y: track.y + (track.height - knobSize) / 2 },
    zOrder: 2001,
    atOnce: true,
  }),
];

const applySliderPosition = (slider: Slider, number: number): Steps => [
  callEvent("Update Slider", slider.percent, number, slider.highest, oneBasedIndex(slider.valueIn)),
  showKnob(slider, number),
];

/** Moves all sliders to the positions that match the current settings. */
export const showSliderSettings: Steps = [
  sliders.map(({ readInto, percent }) => readInto(percent)),
  sliders.filter(({ highest }) => highest === 4).map(({ percent }) => multiply(percent, 25)),
  sliders.map(applySliderPosition),
];

/** Steps that run while the player drags a slider. They change the setting at once; leaving the menu saves it. */
export const onSliderDrags: Steps = sliders.map((slider, number) => [
  label(slider.labelOnDrag),
  applySliderPosition(slider, number),
  slider.writeFrom(slider.valueIn),
  waitForButton(),
]);
