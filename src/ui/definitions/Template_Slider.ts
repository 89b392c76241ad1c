import type { Formula } from "../../runtime/Formula";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_Text } from "../framework/Object_Text";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { formulaWithParam } from "./formulaWithParam";
import { fitKnobArea, sliderKnob, sliderReadout, sliderTrack } from "./sliderParts";

interface SliderParams {
  /** Value at the right end. The left end is 0. */
  max: number;
  read: Formula;
  write: Formula;
}

/** Slider for a value from 0 to `max`, with the value at its right. */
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

/** Stores the knob's value while the player drags the knob. Otherwise, moves the knob to the stored value. */
function syncKnobAndValue(knob: Object_UIElement, { max, read, write }: SliderParams, self: Formula): void {
  const [track, , readout] = knob.parent!.subObjects as [Object_UIElement, Object_UIElement, Object_Text];
  const area = fitKnobArea(knob, track);
  const range = area.width - knob.dstRect.width;
  if (range > 0 && max > 0) {
    if (!knob.dragging) knob.dstRect.x = Math.round((range / max) * Number(read.exec(knob))) + area.x;
    const value = Math.round((max / range) * (knob.dstRect.x - area.x));
    if (self.onChange(knob.dstRect.x) && knob.dragging && value !== read.exec(knob)) write.exec(knob, value);
  }
  readout.text = read.exec(knob);
}
