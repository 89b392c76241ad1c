import type { VariableReference } from "./VariableStore";

/** What a hotspot or a choice does; which fields count depends on `type`. */
export interface CommandAction {
  /** 0 jumps, 1 calls a common event, 2 sets a switch, 3 calls a scene, 4 stores a number and jumps. */
  type: number;
  label?: string;
  /** Where the label stands, when the command list knows. */
  labelIndex?: number;
  commonEventId?: string | number;
  switch?: VariableReference;
  scene?: { uid: string } | null;
  bindValueVariable?: VariableReference;
  bindValue?: number | VariableReference;
}

/** The actions of a hotspot, by what the player does with it. */
export interface HotspotActions {
  onClick: CommandAction;
  onEnter: CommandAction;
  onLeave: CommandAction;
  onDrag: CommandAction;
  onSelect: CommandAction;
  onDeselect: CommandAction;
}
