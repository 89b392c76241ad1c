import type { VariableReference } from "../runtime/VariableStore";

export interface ImageMapEntryData {
  /** Value of `ImageMapAction`. Unknown values do nothing. */
  action?: number;
  label?: string;
  /** Index of the command that defines `label`, if it is known. */
  labelIndex?: number;
  commonEventId?: string;
  actions?: unknown[];
  /** If true, commands that wait for the image map resume after a tap. */
  finish?: boolean;
  /** Whether a tap toggles `switch`. The button looks selected while `switch` is on. */
  bindToSwitch?: boolean;
  switch?: VariableReference;
  /** Whether a tap stores `bindValue` in `bindValueVariable`. */
  bindValueTo?: boolean;
  bindValueVariable?: VariableReference;
  bindValue?: number;
  /** Whether the button only works while `enabledSwitch` is on. */
  bindEnabledState?: boolean;
  enabledSwitch?: VariableReference;
}

/** Button of an image map: its position and size in the picture in pixels, and its action. */
export interface ImageMapEntry {
  x: number;
  y: number;
  size: { width: number; height: number };
  data: ImageMapEntryData;
}
