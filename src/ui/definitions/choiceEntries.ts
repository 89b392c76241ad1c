import type { ChoiceEntry } from "../../interpreter/commands/choices";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { type Formula, formula } from "../values/Formula";
import { fields } from "./DataSources";

/** The choices that the scene offers now. */
export function choices(): ChoiceEntry[] {
  return fields().scene?.choices ?? [];
}

/** The choice of a row, by the row's place in the list. */
export function choiceOf({ index }: Object_UIElement): ChoiceEntry | undefined {
  return choices()[index ?? 0];
}

/** Formula of a row: whether its choice can be taken is settled when the box opens. */
export function enableChoice(): Formula {
  return formula((row, _d, _value, { onInitialize }) => {
    if (onInitialize) row.ui.enabled = choiceOf(row)?.isEnabled ?? false;
  });
}

/** Action of the window in a row: the box tells which choice was taken. */
export function acceptChoice(): ActionRecord {
  return {
    name: "emitEvent",
    params: {
      name: "selectionAccept",
      source: formula(() => fields().scene?.choiceWindow),
      data: formula((frame) => choiceOf(frame.parent?.parent as Object_UIElement)),
    },
  };
}
