import type { Rect } from "../../engine/platform/Rect";
import type { Formula } from "../../runtime/Formula";
import type { Placeholder, UIDescriptor } from "../framework/descriptors";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { UIConstants } from "./Constants";

const { OPTION_BUTTON_H, SLIDER_TRACK_H } = UIConstants;

/** Returns the track of a slider. At its right, `labelWidth` pixels remain for the value. */
export function sliderTrack(labelWidth: number): UIDescriptor {
  return {
    type: "ui.Panel",
    style: "sliderTrack",
    frame: [0, 0, `100% - ${labelWidth}`, SLIDER_TRACK_H],
    alignmentY: "center",
  };
}

/** Returns a knob that is dragged along the track. With `steps`, the knob snaps to that many positions. */
export function sliderKnob(update: Formula, steps?: Placeholder): UIDescriptor {
  return {
    type: "ui.Image",
    style: "sliderKnob",
    focusable: true,
    frame: [0, 0],
    alignmentY: "center",
    draggable: { rect: [0, 0, 100, OPTION_BUTTON_H], axisX: true, axisY: false, steps },
    formulas: [update],
  };
}

/** Returns the text that shows the value at the right of the track. */
export function sliderReadout(format?: string): UIDescriptor {
  return {
    type: "ui.Text",
    style: "smallUIText",
    text: "",
    format,
    color: [255, 255, 255, 255],
    sizeToFit: true,
    alignmentX: "right",
    alignmentY: "center",
  };
}

/** Makes the knob's drag area as wide as the track, and returns the area. */
export function fitKnobArea(knob: Object_UIElement, { dstRect }: Object_UIElement): Rect {
  const area = knob.draggable!.rect!;
  area.width = dstRect.width;
  return area;
}
