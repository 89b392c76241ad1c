import type { Rect } from "../../engine/platform/Rect";
import type { Formula } from "../../runtime/Formula";
import type { Placeholder, UIDescriptor } from "../framework/descriptors";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { UIConstants } from "./Constants";

const { OPTION_BUTTON_H, SLIDER_TRACK_H } = UIConstants;

/** The line of a slider. The knob stays on it with its whole width. */
export function sliderTrack(labelWidth: number): UIDescriptor {
  return {
    type: "ui.Panel",
    style: "sliderTrack",
    frame: [0, 0, `100% - ${labelWidth}`, SLIDER_TRACK_H],
    alignmentY: "center",
  };
}

/** What is dragged along the line, by pixels or from step to step. */
export function sliderKnob(follow: Formula, steps?: Placeholder): UIDescriptor {
  return {
    type: "ui.Image",
    style: "sliderKnob",
    focusable: true,
    frame: [0, 0],
    alignmentY: "center",
    draggable: { rect: [0, 0, 100, OPTION_BUTTON_H], axisX: true, axisY: false, steps },
    formulas: [follow],
  };
}

/** The value in letters, behind the line. */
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

/** Lets the knob move along the whole line. */
export function fitKnobArea(knob: Object_UIElement, { dstRect }: Object_UIElement): Rect {
  const area = knob.draggable!.rect!;
  area.width = dstRect.width;
  return area;
}
