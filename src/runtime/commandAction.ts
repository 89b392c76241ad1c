import type { VariableReference } from "./VariableStore";

/** Action of a hotspot, choice or timer. `type` decides which of the other fields are used. */
export interface CommandAction {
  /**
   * 0 jumps to a label, 1 calls a common event, 2 sets a switch, 3 calls a scene, 4 stores a number and jumps to a
   * label.
   */
  type: number;
  label?: string;
  /** Index of the command that defines `label`, if it is known. */
  labelIndex?: number;
  commonEventId?: string | number;
  switch?: VariableReference;
  scene?: { uid: string } | null;
  bindValueVariable?: VariableReference;
  bindValue?: number | VariableReference;
}

/** Actions of a hotspot, one for each kind of player input. */
export interface HotspotActions {
  onClick: CommandAction;
  onEnter: CommandAction;
  onLeave: CommandAction;
  onDrag: CommandAction;
  onSelect: CommandAction;
  onDeselect: CommandAction;
}
