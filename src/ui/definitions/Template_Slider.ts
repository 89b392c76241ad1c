import { type Formula, formula } from "../../runtime/Formula";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_Text } from "../framework/Object_Text";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { UIConstants } from "./Constants";
import { knobAreaWidth, sliderTrackFrame } from "./sliderTrack";

interface SliderParams {
  /** The value at the right end; the left end is 0. */
  max: number;
  read: Formula;
  write: Formula;
}

/** A value between 0 and `max`: a knob to drag, and the value behind it. */
export function Template_Slider(): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    sizeToFit: true,
    controls: [
      {
        type: "ui.Panel",
        style: "sliderTrack",
        frame: sliderTrackFrame(50),
        alignmentY: "center",
      },
      {
        type: "ui.Image",
        style: "sliderKnob",
        focusable: true,
        frame: [0, 0],
        alignmentY: "center",
        draggable: { rect: [0, 0, 100, UIConstants.OPTION_BUTTON_H], axisX: true, axisY: false },
        formulas: [
          formula(
            (knob, _d, _value, { data }) => followKnob(knob, data as SliderParams),
            ({ max, read, write }: SliderParams) => ({ max, read, write }),
          ),
        ],
      },
      {
        type: "ui.Text",
        style: "smallUIText",
        text: "",
        format: "%s%",
        color: [255, 255, 255, 255],
        sizeToFit: true,
        alignmentX: "right",
        alignmentY: "center",
      },
    ],
  };
}

/** A dragged knob writes its value. At any other time it stands where the value is, and leaves that as it is. */
function followKnob(knob: Object_UIElement, { max, read, write }: SliderParams): void {
  const [track, , readout] = knob.parent!.subObjects as Object_UIElement[];
  const area = knob.draggable!.rect!;
  area.width = knobAreaWidth(track);
  const room = area.width - knob.dstRect.width;
  if (room > 0 && max > 0) {
    if (knob.dragging) {
      const value = Math.round((max / room) * (knob.dstRect.x - area.x));
      if (value !== read.exec(knob)) write.exec(knob, value);
    } else {
      knob.dstRect.x = Math.round((room / max) * Number(read.exec(knob))) + area.x;
    }
  }
  (readout as Object_Text).text = read.exec(knob) as string;
}
