import { type Formula, formula } from "../../runtime/Formula";
import type { ChoiceEntry } from "../../runtime/SceneData";
import { Graphics } from "../../services";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_Text } from "../framework/Object_Text";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { fields } from "./DataSources";
import { buttonLabel, fitIntoWindow } from "./labels";
import { entryOf, rowOf } from "./rowOf";

/** The choices that the scene offers now. */
export function choices(): ChoiceEntry[] {
  return fields().scene?.choices ?? [];
}

/** Formula of a row: whether its choice can be taken is settled when the box opens. The row keeps that frame. */
export function enableChoice(): Formula {
  return formula((row, _d, _value, { onInitialize }) => {
    if (!onInitialize) return;
    row.ui.enabled = entryOf(row, choices())?.isEnabled ?? false;
    row.numbers = [Graphics.frameCount];
  });
}

const GRACE_FRAMES = 20;

/** A tap that was meant for the message before must not choose. */
function hasStoodForAWhile(window: Object_UIElement): boolean {
  const [openedAt = 0] = rowOf(window)?.numbers ?? [];
  return Graphics.frameCount >= openedAt + GRACE_FRAMES;
}

function showEntry(label: Object_UIElement): void {
  const { text = "", variableContext = null } = entryOf(label, choices()) ?? {};
  (label as Object_Text).textRenderer.variableContext = variableContext;
  (label as Object_Text).text = text;
}

/** The window that takes a choice, and the text on it. */
export function choiceWindow(frame: UIDescriptor["frame"], textKeys?: Partial<UIDescriptor>): UIDescriptor[] {
  return [
    {
      type: "ui.SelectableWindow",
      frame,
      inheritProperties: true,
      zIndex: 4999,
      params: { action: acceptChoice() },
    },
    buttonLabel({
      formulas: [formula(showEntry), fitIntoWindow()],
      ...textKeys,
    }),
  ];
}

/** The box tells which choice was taken. */
function acceptChoice(): ActionRecord {
  return {
    condition: { field: formula(hasStoodForAWhile), equalTo: true },
    name: "emitEvent",
    params: {
      name: "selectionAccept",
      source: formula(() => fields().scene?.choiceWindow),
      data: formula((frame) => entryOf(frame, choices())),
    },
  };
}
