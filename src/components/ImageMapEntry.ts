import type { VariableReference } from "../runtime/VariableStore";

export interface ImageMapEntryData {
  /** A value of `ImageMapAction`; anything else does nothing. */
  action?: number;
  label?: string;
  /** Where the label stands, when the command list knows. */
  labelIndex?: number;
  commonEventId?: string;
  actions?: unknown[];
  /** Ends the image map after the action. */
  finish?: boolean;
  /** Shows the switch as selected, and turns it over at each release. */
  bindToSwitch?: boolean;
  switch?: VariableReference;
  /** Stores the value at each release. */
  bindValueTo?: boolean;
  bindValueVariable?: VariableReference;
  bindValue?: number;
  /** Works only while the switch is on. */
  bindEnabledState?: boolean;
  enabledSwitch?: VariableReference;
}

/** One button of an image map: its place in the ground image, in pixels, and what it does. */
export interface ImageMapEntry {
  x: number;
  y: number;
  size: { width: number; height: number };
  data: ImageMapEntryData;
}
