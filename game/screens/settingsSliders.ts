import type { Command, Steps } from "../builders/command";
import { callEvent, idle, label } from "../builders/flow";
import { addSlider } from "../builders/hotspots";
import { showPicture } from "../builders/pictures";
import { readSetting, writeMessageSpeed, writeNumberSetting } from "../builders/system";
import { add, divide, multiply, setNumber } from "../builders/values";
import { settingsMenu as geometry, type Point, type Rect } from "../geometry";
import { globalNumber, localNumber, numberOf, sliderValue, type Variable } from "../names/variables";

interface Slider {
  readonly place: { readonly knob: Rect; readonly track: Rect; readonly fill: Point };
  readonly labelOnDrag: string;
  /** Where the slider stands: 0 to 100. */
  readonly percent: Variable<"number">;
  /** The setting goes from 0 to this. */
  readonly highest: 4 | 100;
  readonly read: (percent: Variable<"number">) => Command;
  readonly write: (value: Variable<"number">) => Command;
  readonly valueIn: Variable<"number">;
}

const { sliders: places, fillPicture } = geometry;

const sliders: readonly Slider[] = [
  {
    place: places.textSpeed,
    labelOnDrag: "On Drag - Text Speed",
    percent: localNumber(0, "Text Speed X"),
    highest: 4,
    read: (percent) => readSetting("messageSpeed", percent),
    write: writeMessageSpeed,
    valueIn: globalNumber("Confirmation Result"),
  },
  {
    place: places.autoMessageTime,
    labelOnDrag: "On Drag - Auto Speed",
    percent: localNumber(2, "Auto Message X"),
    highest: 4,
    read: (percent) => readSetting("autoMessageTime", percent),
    write: (value) => writeNumberSetting("autoMessageTime", value),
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
      place: places[setting],
      labelOnDrag,
      percent,
      highest: 100,
      read: (percent) => readSetting(setting, percent),
      write: (value) => writeNumberSetting(setting, value),
      valueIn: sliderValue,
    }),
  ),
];

/** Over each track that is painted in the menu: what a finger drags, and a picture that fills it from the left. */
export const showSliders: Steps = sliders.map(({ place, percent, labelOnDrag }, number) => [
  addSlider(number, place, percent, labelOnDrag),
  showPicture(number, "slider_hover", { at: place.fill, size: fillPicture, zOrder: 2000, atOnce: true }),
]);

const knobX = localNumber(6, "Knob X");
const knobSize = 28;

/** The knob's middle stays on the track, as the finger does that drags it. */
const showKnob = ({ percent, place: { knob, track } }: Slider, number: number): Steps => [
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

const draw = (slider: Slider, number: number): Steps => [
  callEvent("Update Slider", slider.percent, number, slider.highest, numberOf(slider.valueIn)),
  showKnob(slider, number),
];

/** Puts every slider where its setting stands. */
export const readSliders: Steps = [
  sliders.map(({ read, percent }) => read(percent)),
  sliders.filter(({ highest }) => highest === 4).map(({ percent }) => multiply(percent, 25)),
  sliders.map(draw),
];

/** A dragged slider changes its setting at once; the menu stores the settings when it is left. */
export const followSliders: Steps = sliders.map((slider, number) => [
  label(slider.labelOnDrag),
  draw(slider, number),
  slider.write(slider.valueIn),
  idle(),
]);
