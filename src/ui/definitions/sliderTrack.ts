import type { Object_UIElement } from "../framework/Object_UIElement";
import { UIConstants } from "./Constants";

const { OPTION_BUTTON_W: KNOB_WIDTH, SLIDER_TRACK_H } = UIConstants;

/** The line of a slider: from the middle of the knob at its first place to the middle at its last. */
export function sliderTrackFrame(labelWidth: number): (number | string)[] {
  return [KNOB_WIDTH / 2, 0, `100% - ${labelWidth + KNOB_WIDTH}`, SLIDER_TRACK_H];
}

/** The room that the knob moves in reaches beyond the line by half a knob on both sides. */
export function knobAreaWidth(track: Object_UIElement): number {
  return track.dstRect.width + KNOB_WIDTH;
}
