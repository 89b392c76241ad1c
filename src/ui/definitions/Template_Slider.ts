import type { Formula } from "../../runtime/Formula";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_Text } from "../framework/Object_Text";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { formulaWithParam } from "./formulaWithParam";
import { fitKnobArea, sliderKnob, sliderReadout, sliderTrack } from "./sliderParts";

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
      sliderTrack(50),
      sliderKnob(formulaWithParam((params: SliderParams) => params, syncKnobAndValue)),
      sliderReadout("%s%"),
    ],
  };
}

/** A knob writes its value as it is dragged along. Else it stands where the value is, and leaves that as it is. */
function syncKnobAndValue(knob: Object_UIElement, { max, read, write }: SliderParams, self: Formula): void {
  const [track, , readout] = knob.parent!.subObjects as [Object_UIElement, Object_UIElement, Object_Text];
  const area = fitKnobArea(knob, track);
  const room = area.width - knob.dstRect.width;
  if (room > 0 && max > 0) {
    if (!knob.dragging) knob.dstRect.x = Math.round((room / max) * Number(read.exec(knob))) + area.x;
    const value = Math.round((max / room) * (knob.dstRect.x - area.x));
    if (self.onChange(knob.dstRect.x) && knob.dragging && value !== read.exec(knob)) write.exec(knob, value);
  }
  readout.text = read.exec(knob);
}
