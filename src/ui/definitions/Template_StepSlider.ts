/*
 * Keeps the selected step in the knob's `draggable.step`. The slider's own formulas load it once
 * from `read` and pass later changes to `write`, while the knob's formula shows the matching
 * label. Both find the parts by their position among the sub-objects.
 */
import type { LocalizableText } from "../../runtime/documents";
import type { Formula } from "../../runtime/Formula";
import { lcs } from "../../runtime/texts";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_Text } from "../framework/Object_Text";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { UIConstants } from "./Constants";
import { formulaWithParam } from "./formulaWithParam";
import { fitKnobArea, sliderKnob, sliderReadout, sliderTrack } from "./sliderParts";

interface StepSliderParams {
  steps: number;
  /** Labels of the steps, from left to right. */
  data: LocalizableText[];
  read: Formula;
  write: Formula;
}

/**
 * Must match the order of `controls` in the template, since the parts are taken by position.
 */
type SliderParts = [
  track: Object_UIElement,
  marks: Object_UIElement,
  knob: Object_UIElement,
  readout: Object_Text,
];

/**
 * Room kept free at the right for the readout. Track and marks both subtract it, so that the marks
 * stay on the track.
 */
const LABEL_WIDTH = 90;

/** Slider whose knob snaps to a few steps, with the label of the selected step at its right. */
export function Template_StepSlider(): UIDescriptor {
  const knob = sliderKnob(
    formulaWithParam(({ data }: StepSliderParams) => data, showStepLabel),
    ({ steps }: StepSliderParams) => steps,
  );
  return {
    type: "ui.FreeLayout",
    formulas: [
      formulaWithParam(
        ({ read }: StepSliderParams) => read,
        (slider, read, { onInitialize }) => {
          // Reads the setting only at the start; afterwards the knob holds the step.
          if (onInitialize) knobOf(slider).draggable!.step = Number(read.exec(slider));
        },
      ),
      formulaWithParam(
        ({ write }: StepSliderParams) => write,
        (slider, write, self) => {
          // `onChange` is tested before `onInitialize`, so it also sees the initial step and
          // doesn't report it as a change at the next update.
          const { step } = knobOf(slider).draggable!;
          // Do not store the initial step, because the setting may be between two steps.
          if (self.onChange(step) && !self.onInitialize) write.exec(slider, step);
        },
      ),
    ],
    controls: [
      sliderTrack(LABEL_WIDTH),
      {
        type: "ui.SpreadLayout",
        frame: [0, 0, `100% - ${LABEL_WIDTH}`, "100%"],
        // One mark is created for each label.
        dataField: ({ data }: StepSliderParams) => data,
        template: { type: "ui.Image", image: UIConstants.OPTION_BUTTON_S_IMAGE_OFF, alignmentY: "center" },
      },
      knob,
      sliderReadout(),
    ],
  };
}

/**
 * Fits the knob's area to the track first, then uses the step as index into the labels: step 0
 * shows the first one.
 */
function showStepLabel(knob: Object_UIElement, labels: LocalizableText[]): void {
  const [track, , , readout] = knob.parent!.subObjects as SliderParts;
  fitKnobArea(knob, track);
  readout.text = lcs(labels[knob.draggable!.step]);
}

function knobOf({ subObjects }: Object_UIElement): Object_UIElement {
  return (subObjects as SliderParts)[2];
}
