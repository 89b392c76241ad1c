import type { LocalizableText } from "../../runtime/documents";
import { type Formula, formula } from "../../runtime/Formula";
import { lcs } from "../../runtime/texts";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_Text } from "../framework/Object_Text";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { UIConstants } from "./Constants";
import { knobAreaWidth, sliderTrackFrame } from "./sliderTrack";

interface StepSliderParams {
  steps: number;
  /** A label for each step, from the left. */
  data: LocalizableText[];
  read: Formula;
  write: Formula;
}

const LABEL_WIDTH = 90;

/** A choice of a few steps in a row: a mark for each, a knob that snaps to them, and the name of the chosen one. */
export function Template_StepSlider(): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    formulas: [
      formula(
        (slider, _d, _value, { data, onInitialize }) => {
          if (onInitialize) knobOf(slider).draggable!.step = Number((data as Formula).exec(slider));
        },
        ({ read }: StepSliderParams) => read,
      ),
      formula(
        (slider, _d, _value, self) => {
          const { step } = knobOf(slider).draggable!;
          if (self.onChange(step)) (self.data as Formula).exec(slider, step);
        },
        ({ write }: StepSliderParams) => write,
      ),
    ],
    controls: [
      {
        type: "ui.Panel",
        style: "sliderTrack",
        frame: sliderTrackFrame(LABEL_WIDTH),
        alignmentY: "center",
      },
      {
        type: "ui.SpreadLayout",
        frame: [0, 0, `100% - ${LABEL_WIDTH}`, "100%"],
        dataField: ({ data }: StepSliderParams) => data,
        template: { type: "ui.Image", image: UIConstants.OPTION_BUTTON_S_IMAGE_OFF, alignmentY: "center" },
      },
      knob(),
      {
        type: "ui.Text",
        style: "smallUIText",
        text: "",
        color: [255, 255, 255, 255],
        sizeToFit: true,
        alignmentX: "right",
        alignmentY: "center",
      },
    ],
  };
}

function knob(): UIDescriptor {
  return {
    type: "ui.Image",
    style: "sliderKnob",
    focusable: true,
    frame: [0, 0],
    alignmentY: "center",
    draggable: {
      rect: [0, 0, 100, UIConstants.OPTION_BUTTON_H],
      axisX: true,
      axisY: false,
      steps: ({ steps }: StepSliderParams) => steps,
    },
    formulas: [
      formula(
        (control, _d, _value, { data }) => {
          const [track, , , label] = control.parent!.subObjects as Object_UIElement[];
          const { rect, step } = control.draggable!;
          rect!.width = knobAreaWidth(track);
          (label as Object_Text).text = lcs((data as LocalizableText[])[step]) as string;
        },
        ({ data }: StepSliderParams) => data,
      ),
    ],
  };
}

function knobOf(slider: Object_UIElement): Object_UIElement {
  return slider.controls![2] as Object_UIElement;
}
