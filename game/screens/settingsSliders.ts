import type { WritableField } from "../../src/runtime/gameDataFields";
import type { Steps } from "../builders/command";
import { callEvent, label, waitForButton } from "../builders/flow";
import { addSlider } from "../builders/hotspots";
import { showPicture } from "../builders/pictures";
import { autoMessage, readGameData, settings, writeGameData } from "../builders/system";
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
  readonly setting: WritableField<"number">;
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
    setting: settings.messageSpeed,
    valueIn: globalNumber("Confirmation Result"),
  },
  {
    positions: positions.autoMessageTime,
    labelOnDrag: "On Drag - Auto Speed",
    percent: localNumber(2, "Auto Message X"),
    highest: 4,
    setting: autoMessage.time,
    valueIn: sliderValue,
  },
  {
    positions: positions.musicVolume,
    labelOnDrag: "On Drag - BGM",
    percent: localNumber(3, "BGM Volume X"),
    highest: 100,
    setting: settings.bgmVolume,
    valueIn: sliderValue,
  },
  {
    positions: positions.soundVolume,
    labelOnDrag: "On Drag - SFX",
    percent: localNumber(4, "SE Volume X"),
    highest: 100,
    setting: settings.seVolume,
    valueIn: sliderValue,
  },
  {
    positions: positions.voiceVolume,
    labelOnDrag: "On Drag - Voice",
    percent: localNumber(5, "Voice Volume X"),
    highest: 100,
    setting: settings.voiceVolume,
    valueIn: sliderValue,
  },
];

/**
 * Adds two objects to each painted track: an invisible knob that the player drags, and a picture that fills the track.
 */
export const showSliders: Steps = sliders.map(({ positions, percent, labelOnDrag }, number) => [
  addSlider(number, positions, percent, labelOnDrag),
  showPicture(number, "slider_hover", {
    at: positions.fill,
    positionType: number === 0 ? 1 : 2,
    size: fillPicture,
    zOrder: 2000,
    atOnce: true,
  }),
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
  sliders.map(({ setting, percent }) => readGameData(setting, percent)),
  sliders.filter(({ highest }) => highest === 4).map(({ percent }) => multiply(percent, 25)),
  sliders.map(applySliderPosition),
];

/** Steps that run while the player drags a slider. They change the setting at once; leaving the menu saves it. */
export const onSliderDrags: Steps = sliders.map((slider, number) => [
  label(slider.labelOnDrag),
  applySliderPosition(slider, number),
  writeGameData(slider.setting, slider.valueIn),
  waitForButton(),
]);
